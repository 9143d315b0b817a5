#include "engine/ui/TableView.h"
#include <algorithm>

namespace engine {

void TableView::reload() {
    for (Row& row : _rows) recycleCell(row);
    _rows.clear();
    _first = _end = 0;
    const bool isColumn = axis() == Axis::Vertical;
    const int count = cellCount ? cellCount() : 0;
    float length = 0;
    for (int i = 0; i < count; ++i) {
        const Size size = cellSize(i);
        _rows.push_back({length, size, nullptr});
        length += isColumn ? size.height : size.width;
    }
    setInnerSize(isColumn ? Size{size().width, length} : Size{length, size().height});
    showRows();
}

int TableView::rowAt(float offset) const {
    auto next = std::ranges::upper_bound(_rows, offset, {}, &Row::start);  // the first row that starts behind it
    return std::max(0, static_cast<int>(next - _rows.begin()) - 1);
}

TableView::Row* TableView::row(int index) {
    return index >= 0 && index < static_cast<int>(_rows.size()) ? &_rows[static_cast<std::size_t>(index)] : nullptr;
}

void TableView::showRows() {
    if (_rows.empty()) return;
    const int oldFirst = _first, oldEnd = _end;
    _first = rowAt(offset());
    _end = rowAt(offset() + length()) + 1;
    // The rows that have left come first, so that the new rows can reuse their cells.
    for (int i = oldFirst; i < oldEnd; ++i) {
        const bool hasLeft = i < _first || i >= _end;
        if (hasLeft) recycleCell(*row(i));
    }
    for (int i = _first; i < _end; ++i)
        if (!row(i)->cell) showRow(i);
}

void TableView::showRow(int index) {
    RefPtr<Node> cell = cellAt(index);
    Row* row = this->row(index);  // only now, since cellAt() may have reloaded the table
    if (!cell || !row) return;
    row->cell = cell;
    cell->setCascading(true);  // so that the cells fade with the list
    cell->setSize(row->size);
    const Rect box = cell->boundingBox();
    const Vec2 corner =
        axis() == Axis::Vertical ? Vec2{0, innerSize().height - row->start - row->size.height} : Vec2{row->start, 0};
    cell->setPosition(cell->position() + corner - Vec2{box.x, box.y});  // moves the lower left corner there
    content()->addChild(cell, index);
}

// Takes the row's cell off the screen, for reusableCell().
void TableView::recycleCell(Row& row) {
    RefPtr<Node> cell = std::exchange(row.cell, nullptr);
    if (!cell) return;
    content()->removeChild(cell, /*cleanUp=*/false);
    const int rowsOnScreen = _end - _first;
    const bool hasEnough = static_cast<int>(_unusedCells.size()) > rowsOnScreen;
    if (!hasEnough) _unusedCells.push_back(cell);
}

Node* TableView::reusableCell() {
    if (_unusedCells.empty()) return nullptr;
    RefPtr<Node> cell = _unusedCells.back();
    _unusedCells.pop_back();
    cell->retain();
    cell->autorelease();  // the caller has until the end of the frame to take it
    return cell;
}

void TableView::refresh(int index) {
    if (!cell(index)) return;
    recycleCell(*row(index));
    showRow(index);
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
    showRows();
    ScrollView::onContentMoved();
}

void TableView::handleTap(Vec2 world) {
    for (int i = _first; i < _end; ++i) {
        RefPtr<Node> cell = this->cell(i);
        if (!cell) continue;
        const Rect area{0, 0, cell->size().width, cell->size().height};
        if (!area.contains(cell->fromWorld(world))) continue;
        notify(onTapped, cell, i);
        return;
    }
}

}  // namespace engine
