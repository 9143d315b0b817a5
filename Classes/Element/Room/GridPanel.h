#pragma once
#include "engine/draw/Shapes.h"
#include "engine/scene/Action.h"
#include <cmath>
#include <map>

// The cells of a room's floor, seen from the side: each row is shifted to the right of the row below. The cells are
// drawn slanting, but calculations use upright rectangles of the same size.
class GridPanel : public engine::Node {
public:
    struct GridInfo {
        int column = 0, row = 0;
        engine::Rect rect;
    };
    struct GridDrawParam {
        engine::Color fill{0, 0, 0, 0}, border;
        float width = 1;
    };
    struct GridAnimationInfo {
        int frames = 0;
        GridDrawParam from, to;
    };
    static constexpr engine::Size cellSize{128, 60};
    static constexpr float rowShift = 42;  // how much further right a row begins than the one below
    // How much further right an area's back edge is than its front edge.
    static float getSlant(engine::Size area) { return rowShift * std::floor(area.height / cellSize.height); }

    // `fillsArea`: adds cells in the upper left corner, which the shifted rows leave empty.
    explicit GridPanel(engine::Size area, bool fillsArea = false);

    const GridInfo* getGridInfo(engine::Vec2 point) const;  // null outside the floor
    const GridInfo* getGridInfo(int column, int row) const;

    // ---- The drawn cells: each function stops the previous animation ----
    void showGrid(const GridDrawParam& look);
    void hideGrid();
    void playAnimation(const GridAnimationInfo& animation, std::function<void()> ended = {});
    void playBlinkAnimation(const GridAnimationInfo& animation);
    void showWidthDefaultAnimation(std::function<void()> shown = {});  // faint outlines fade in
    void hideWidthDefaultAnimation(std::function<void()> hidden = {});

protected:
    int _columns, _rows;

private:
    void drawGrid(const GridDrawParam& look);
    engine::IntervalAction* createFade(const GridAnimationInfo& animation);

    std::map<std::pair<int, int>, GridInfo> _cells;  // by column and row
    engine::Drawing* _grid = nullptr;                // null while hidden
};
