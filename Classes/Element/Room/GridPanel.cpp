#include "Element/Room/GridPanel.h"
#include "engine/draw/Shapes.h"
#include "engine/scene/Action.h"

using namespace engine;

GridPanel::GridPanel(Size area, bool fillsArea, Size cell, float skew)
    : _cell(cell), _columns(static_cast<int>(area.width / cell.width)),
      _rows(static_cast<int>(area.height / cell.height)), _skew(skew) {
    setSize(area);
    float left = 0;
    if (fillsArea) {
        _columns += _rows;
        left = -skew * static_cast<float>(_rows);
    }
    for (int row = 0; row < _rows; ++row)
        for (int column = 0; column < _columns; ++column) {
            Vec2 corner{left + skew * static_cast<float>(row) + cell.width * static_cast<float>(column),
                        cell.height * static_cast<float>(row)};
            _cells[{column, row}] = {column, row, {corner.x, corner.y, cell.width, cell.height}};
        }
}

const GridPanel::GridInfo* GridPanel::getGridInfo(Vec2 point) const {
    for (auto& [place, cell] : _cells)
        if (cell.rect.contains(point)) return &cell;
    return nullptr;
}

const GridPanel::GridInfo* GridPanel::getGridInfo(int column, int row) const {
    auto found = _cells.find({column, row});
    return found == _cells.end() ? nullptr : &found->second;
}

void GridPanel::showGrid(Color color) {
    hideGrid();
    auto* drawing = make<Drawing>();
    for (auto& [place, cell] : _cells) {
        const Rect& r = cell.rect;
        drawing->polygon({{r.x, r.y}, {r.right(), r.y}, {r.right() + _skew, r.top()}, {r.x + _skew, r.top()}},
                         {color.r, color.g, color.b}, 2, {});
    }
    drawing->setOpacity(color.a);
    addChild(drawing);
    _grid = drawing;
}

void GridPanel::playBlinkAnimation(Color color) {
    showGrid(color);
    _grid->run(repeatForever(sequence({fadeTo(0.5f, color.a / 2), fadeTo(0.5f, color.a)})));
}

void GridPanel::hideGrid() {
    if (_grid) _grid->removeFromParent();
    _grid = nullptr;
}
