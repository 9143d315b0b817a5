#pragma once
#include "engine/scene/Node.h"
#include <map>

// A floor seen from slightly above and to the side: cells of one size in rows, each row shifted to the right of the one
// below. Touches and places count by upright cells; only the drawn ones slant.
class GridPanel : public engine::Node {
public:
    struct GridInfo {
        int column = 0, row = 0;
        engine::Rect rect;
    };
    static constexpr engine::Size roomCell{128, 60};
    static constexpr float roomSkew = 42;

    // With `fillsArea`, rows begin further to the left and are longer, so that they cover the area's left edge too.
    explicit GridPanel(engine::Size area, bool fillsArea = false, engine::Size cell = roomCell, float skew = roomSkew);

    const GridInfo* getGridInfo(engine::Vec2 point) const;
    const GridInfo* getGridInfo(int column, int row) const;

    // Both draw all cells in that colour, with its alpha.
    void showGrid(engine::Color color);
    void playBlinkAnimation(engine::Color color);
    void hideGrid();

protected:
    engine::Size _cell;
    int _columns, _rows;  // _columns of the longest row

private:
    float _skew;
    std::map<std::pair<int, int>, GridInfo> _cells;  // by column and row
    engine::RefPtr<engine::Node> _grid;
};
