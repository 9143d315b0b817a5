#include "engine/ui/TableView.h"
#include <algorithm>

namespace engine {

void TableView::reload() {
    for (Row& row : _rows) recycleCell(row);
    _rows.clear();
    _firstVisible = _endOfVisible = 0;
    const bool isColumn = axis() == Axis::Vertical;
    const int count = cellCount ? cellCount() : 0;
    float length = 0;
    for (int i = 0; i < count; ++i) {
        const Size size = cellSize(i);
        _rows.push_back({.start = length, .size = size, .cell = nullptr});
        length += isColumn ? size.height : size.width;
    }
    setInnerSize(isColumn ? Size{size().width, length} : Size{length, size().height});
    updateVisibleRows();
}

int TableView::rowAt(float offset) const {
    auto nextRow = std::ranges::upper_bound(_rows, offset, {}, &Row::start);
    return std::max(0, static_cast<int>(nextRow - _rows.begin()) - 1);
}

TableView::Row* TableView::row(int index) {
    return index >= 0 && index < static_cast<int>(_rows.size()) ? &_rows[static_cast<std::size_t>(index)] : nullptr;
}

// First removes the cells that have left the screen, so that the new rows can reuse them.
void TableView::updateVisibleRows() {
    if (_rows.empty()) return;
    const int oldFirst = _firstVisible, oldEnd = _endOfVisible;
    _firstVisible = rowAt(offset());
    _endOfVisible = rowAt(offset() + length()) + 1;
    for (int i = oldFirst; i < oldEnd; ++i) {
        const bool hasLeft = i < _firstVisible || i >= _endOfVisible;
        if (hasLeft) recycleCell(*row(i));
    }
    for (int i = _firstVisible; i < _endOfVisible; ++i)
        if (!row(i)->cell) addCellForRow(i);
}

// Shows a row that has come onto the screen.
void TableView::addCellForRow(int index) {
    RefPtr<Node> cell = cellAt(index);
    Row* row = this->row(index);  // not earlier: cellAt() may have called reload(), which makes new rows
    if (!cell || !row) return;
    row->cell = cell;
    cell->setCascading(true);  // makes the cell fade out together with the table
    cell->setSize(row->size);
    const Rect box = cell->boundingBox();  // where the cell is now
    const bool isColumn = axis() == Axis::Vertical;
    // Where the cell's lower left corner has to be. `start` is the row's distance from the start of the list. In a
    // column, this is the top, while y counts from the bottom.
    Vec2 corner{row->start, 0};
    if (isColumn) corner = {0, innerSize().height - row->start - row->size.height};
    // How far the cell has to move. Its position may be that of its middle, and so cannot simply be set to `corner`.
    const Vec2 toCorner = corner - Vec2{box.x, box.y};
    cell->setPosition(cell->position() + toCorner);
    content()->addChild(cell, /*z=*/index);
}

// When a row leaves the screen, another one can reuse its cell: building a new one takes time.
void TableView::recycleCell(Row& row) {
    RefPtr<Node> cell = std::exchange(row.cell, nullptr);
    if (!cell) return;
    content()->removeChild(cell, /*stopActions=*/false);  // the actions of a cell continue when it is used again
    const int rowsOnScreen = _endOfVisible - _firstVisible;
    const bool hasEnough = static_cast<int>(_unusedCells.size()) > rowsOnScreen;
    if (!hasEnough) _unusedCells.push_back(cell);
}

// Called by the list's owner when a row comes onto the screen: it is faster to change a cell that has left the screen
// than to build a new one. If this returns null, the owner has to build one.
Node* TableView::reusableCell() {
    if (_unusedCells.empty()) return nullptr;
    Node* cell = _unusedCells.back();
    // The list gives up the cell, which has to live until the new row has it: these two calls keep it for this frame.
    cell->retain();
    cell->autorelease();
    _unusedCells.pop_back();
    return cell;
}

void TableView::refreshRow(int index) {
    if (!cell(index)) return;
    recycleCell(*row(index));
    addCellForRow(index);
}

Node* TableView::cell(int index) const {
    Row* row = const_cast<TableView*>(this)->row(index);
    return row ? row->cell.get() : nullptr;
}

void TableView::jumpToCell(int index) {
    if (Row* row = this->row(index)) jumpToOffset(row->start);
}

void TableView::setSize(Size size) {
    ScrollView::setSize(size);
    if (!_rows.empty()) reload();
}

void TableView::onContentMoved() {
    updateVisibleRows();
    ScrollView::onContentMoved();
}

void TableView::tapItemAt(Vec2 world) {
    for (int i = _firstVisible; i < _endOfVisible; ++i) {
        RefPtr<Node> cell = this->cell(i);
        if (!cell) continue;
        const Rect area{0, 0, cell->size().width, cell->size().height};
        if (!area.contains(cell->fromWorld(world))) continue;
        notify(onTapped, cell, i);
        return;
    }
}

}  // namespace engine
