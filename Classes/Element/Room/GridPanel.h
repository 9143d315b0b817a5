#pragma once
#include "engine/draw/Shapes.h"
#include "engine/scene/Action.h"
#include <cmath>
#include <map>

// The cells of a room's floor. The player looks at the floor from the side, so each row is shifted to the right of the
// row below. The cells are drawn as slanting shapes, but calculations use upright rectangles of the same size.
class GridPanel : public engine::Node {
public:
    struct GridInfo {  // a cell
        int column = 0, row = 0;
        engine::Rect rect;
    };
    struct GridDrawParam {  // the look of the cells
        engine::Color fill{0, 0, 0, 0}, border;
        float width = 1;
    };
    struct GridAnimationInfo {  // a change from one look to another
        int frames = 0;
        GridDrawParam from, to;
    };
    static constexpr engine::Size roomCell{128, 60};  // the size of a cell
    static constexpr float roomSkew = 42;             // how far each row is shifted to the right of the one below
    // By how much the back edge of a floor area of this size is shifted to the right of its front edge.
    static float getSlant(engine::Size area) { return roomSkew * std::floor(area.height / roomCell.height); }

    // As the rows are shifted, the area's upper left corner stays empty. With `fillsArea`, more cells fill that corner.
    explicit GridPanel(engine::Size area, bool fillsArea = false);

    const GridInfo* getGridInfo(engine::Vec2 point) const;   // the cell at this point, or null
    const GridInfo* getGridInfo(int column, int row) const;  // null outside the floor

    // ---- The drawn cells; each call stops the previous animation ----
    void showGrid(const GridDrawParam& look);  // draws the cells
    void hideGrid();
    void playAnimation(const GridAnimationInfo& animation, std::function<void()> ended = {});  // changes their colours
    void playBlinkAnimation(const GridAnimationInfo& animation);        // fades in and out endlessly
    void showWidthDefaultAnimation(std::function<void()> shown = {});   // lets faint outlines fade in
    void hideWidthDefaultAnimation(std::function<void()> hidden = {});  // lets the faint outlines fade out

protected:
    int _columns, _rows;

private:
    void drawGrid(const GridDrawParam& look);                                // draws all cells in these colours
    engine::IntervalAction* createFade(const GridAnimationInfo& animation);  // from one look to another

    std::map<std::pair<int, int>, GridInfo> _cells;  // by column and row
    engine::Drawing* _grid = nullptr;
};
