#pragma once
#include "engine/draw/Shapes.h"
#include "engine/scene/Action.h"
#include <cmath>
#include <map>

// The cells of a room's floor. The player looks at the floor from the side, so each row is shifted to the right of the
// row below. The cells are drawn as slanting shapes, but calculations use upright rectangles of the same size.
class GridPanel : public engine::Node {
public:
    // A cell of the floor.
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
    static constexpr float rowShift = 42;  // how much further to the right each row begins than the row below
    // How far the back edge of an area of this size is shifted to the right of its front edge.
    static float getSlant(engine::Size area) { return rowShift * std::floor(area.height / cellSize.height); }

    // `fillsArea`: adds cells in the upper left corner, where the shifted rows would leave none.
    explicit GridPanel(engine::Size area, bool fillsArea = false);

    const GridInfo* getGridInfo(engine::Vec2 point) const;   // null outside the floor
    const GridInfo* getGridInfo(int column, int row) const;  // null outside the floor

    // ---- The drawn cells. Each of these functions stops the previous animation ----
    void showGrid(const GridDrawParam& look);
    void hideGrid();
    void playAnimation(const GridAnimationInfo& animation, std::function<void()> ended = {});
    void playBlinkAnimation(const GridAnimationInfo& animation);
    void showWidthDefaultAnimation(std::function<void()> shown = {});   // faint outlines of the cells fade in
    void hideWidthDefaultAnimation(std::function<void()> hidden = {});  // the faint outlines fade out

protected:
    int _columns, _rows;

private:
    void drawGrid(const GridDrawParam& look);
    engine::IntervalAction* createFade(const GridAnimationInfo& animation);

    std::map<std::pair<int, int>, GridInfo> _cells;  // by column and row
    engine::Drawing* _grid = nullptr;                // null while the cells are hidden
};
