#pragma once
#include "engine/draw/Shapes.h"
#include "engine/scene/Action.h"
#include <cmath>
#include <map>

// A floor seen from slightly above and to the side: cells of one size in rows, each row shifted to the right of the one
// below. Touches and positions use upright cells; only the drawn ones slant.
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
    static constexpr engine::Size roomCell{128, 60};
    static constexpr float roomSkew = 42;
    // How far to the right of its front edge the back edge of a floor area of this size lies.
    static float slantOf(engine::Size area) { return roomSkew * std::floor(area.height / roomCell.height); }

    // With `fillsArea`, rows begin further to the left and are longer, so that they cover the area's left edge too.
    explicit GridPanel(engine::Size area, bool fillsArea = false);

    const GridInfo* getGridInfo(engine::Vec2 point) const;
    const GridInfo* getGridInfo(int column, int row) const;

    // ---- The drawn cells; each call stops the previous animation ----
    void showGrid(const GridDrawParam& look);
    void hideGrid();
    void playAnimation(const GridAnimationInfo& animation, std::function<void()> ended = {});
    void playBlinkAnimation(const GridAnimationInfo& animation);  // fades in and out endlessly
    // Faint outlines fade in, and out.
    void showWidthDefaultAnimation(std::function<void()> shown = {});
    void hideWidthDefaultAnimation(std::function<void()> hidden = {});

protected:
    int _columns, _rows;  // _columns is that of the longest row

private:
    void drawGrid(const GridDrawParam& look);
    engine::IntervalAction* fade(const GridAnimationInfo& animation);

    std::map<std::pair<int, int>, GridInfo> _cells;  // by column and row
    engine::Drawing* _grid = nullptr;
};
