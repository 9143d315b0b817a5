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
    // The colours of the cells, and the width of their outlines.
    struct GridDrawParam {
        engine::Color fill{0, 0, 0, 0}, border;
        float width = 1;
    };
    // An animation in which all cells change their colours.
    struct GridAnimationInfo {
        int frames = 0;
        GridDrawParam from, to;
    };
    static constexpr engine::Size cellSize{128, 60};
    static constexpr float rowShift = 42;  // how much further to the right each row begins than the row below
    // Returns how far the back edge of a floor area of this size is shifted to the right of its front edge.
    static float getSlant(engine::Size area) { return rowShift * std::floor(area.height / cellSize.height); }

    // `area`: the size of the floor. As the rows are shifted, the floor's upper left corner has no cells. If
    // `fillsArea` is true, more cells fill that corner.
    explicit GridPanel(engine::Size area, bool fillsArea = false);

    const GridInfo* getGridInfo(engine::Vec2 point) const;  // returns the cell at this point, or null outside the floor
    const GridInfo* getGridInfo(int column, int row) const;  // returns null outside the floor

    // ---- The drawn cells. Each of these functions stops the previous animation ----
    void showGrid(const GridDrawParam& look);  // draws all cells in these colours
    void hideGrid();                           // removes the drawn cells
    // Changes the cells' colours once, as `animation` says, and then calls `ended`.
    void playAnimation(const GridAnimationInfo& animation, std::function<void()> ended = {});
    void playBlinkAnimation(const GridAnimationInfo& animation);  // changes the colours to and fro, again and again
    void showWidthDefaultAnimation(std::function<void()> shown = {});   // lets faint outlines of the cells fade in
    void hideWidthDefaultAnimation(std::function<void()> hidden = {});  // lets the faint outlines fade out

protected:
    int _columns, _rows;

private:
    void drawGrid(const GridDrawParam& look);                                // draws all cells anew
    engine::IntervalAction* createFade(const GridAnimationInfo& animation);  // returns an action that fades the colours

    std::map<std::pair<int, int>, GridInfo> _cells;  // the cells, by column and row
    engine::Drawing* _grid = nullptr;                // the drawn cells; null while they are hidden
};
