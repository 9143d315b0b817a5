#include "engine/ui/TableView.h"
#include <algorithm>

namespace engine {

// Has to be called when the table is new, and whenever the rows have changed. Finds out by cellCount() and cellSize()
// how many rows there are and how large they are, and shows the rows that are on the screen.
void TableView::reload() {
    for (Row& row : _rows) recycleCell(row);
    _rows.clear();
    _firstVisible = _endOfVisible = 0;
    const bool isColumn = axis() == Axis::Vertical;
    const int count = cellCount ? cellCount() : 0;
    float length = 0;
    for (int i = 0; i < count; ++i) {
        const Size size = cellSize(i);
        // The row has no cell yet: addCellForRow() adds it when the row is on the screen.
        _rows.push_back({.start = length, .size = size, .cell = nullptr});
        length += isColumn ? size.height : size.width;
    }
    setInnerSize(isColumn ? Size{size().width, length} : Size{length, size().height});
    updateVisibleRows();
}

// Returns the index of the row that is `offset` points from the start of the list.
int TableView::rowAt(float offset) const {
    auto nextRow = std::ranges::upper_bound(_rows, offset, {}, &Row::start);
    return std::max(0, static_cast<int>(nextRow - _rows.begin()) - 1);
}

TableView::Row* TableView::row(int index) {
    return index >= 0 && index < static_cast<int>(_rows.size()) ? &_rows[static_cast<std::size_t>(index)] : nullptr;
}

// Called whenever the content has moved. First removes the cells that have left the screen, so that the new rows can
// reuse them.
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

// Gets the row's cell from cellAt(), and adds it to the table at the row's position.
void TableView::addCellForRow(int index) {
    RefPtr<Node> cell = cellAt(index);
    Row* row = this->row(index);  // not earlier, since cellAt() may have called reload()
    if (!cell || !row) return;
    row->cell = cell;
    cell->setCascading(true);  // makes the cell fade out together with the table
    cell->setSize(row->size);
    const Rect box = cell->boundingBox();
    const bool isColumn = axis() == Axis::Vertical;
    Vec2 corner{row->start, 0};
    if (isColumn) corner = {0, innerSize().height - row->start - row->size.height};  // y grows upwards
    const Vec2 toCorner = corner - Vec2{box.x, box.y};  // how far the cell has to move to get there
    cell->setPosition(cell->position() + toCorner);
    content()->addChild(cell, /*z=*/index);
}

// Removes the row's cell from the screen, and keeps it for reusableCell().
void TableView::recycleCell(Row& row) {
    RefPtr<Node> cell = std::exchange(row.cell, nullptr);
    if (!cell) return;
    content()->removeChild(cell, /*stopActions=*/false);  // the actions of a cell continue when it is used again
    const int rowsOnScreen = _endOfVisible - _firstVisible;
    const bool hasEnough = static_cast<int>(_unusedCells.size()) > rowsOnScreen;
    if (!hasEnough) _unusedCells.push_back(cell);
}

// Called by cellAt(). Returns a cell that has left the screen, so that cellAt() need not build a new one, and only has
// to change its contents. Returns null if there is no such cell.
Node* TableView::reusableCell() {
    if (_unusedCells.empty()) return nullptr;
    Node* cell = _unusedCells.back();
    cell->retain();
    cell->autorelease();  // deletes the cell at the end of the frame, unless it has a new owner by then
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

// Called when the player has tapped the table. Calls onTapped for the row at that point.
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
