#include "engine/ui/TableView.h"
#include <algorithm>

namespace engine {

void TableView::reload() {
    for (Row& row : _rows) putAway(row);
    _rows.clear();
    _first = _end = 0;
    bool isColumn = axis() == Axis::Vertical;
    float length = 0;
    for (int i = 0, count = cellCount ? cellCount() : 0; i < count; ++i) {
        Size size = cellSize(i);
        _rows.push_back({length, size, nullptr});
        length += isColumn ? size.height : size.width;
    }
    setInnerSize(isColumn ? Size{size().width, length} : Size{length, size().height});
    showRows();
}

int TableView::rowAt(float offset) const {
    auto after = std::partition_point(_rows.begin(), _rows.end(), [&](const Row& row) { return row.start <= offset; });
    return std::max(0, static_cast<int>(after - _rows.begin()) - 1);
}

TableView::Row* TableView::row(int index) {
    return index >= 0 && index < static_cast<int>(_rows.size()) ? &_rows[static_cast<std::size_t>(index)] : nullptr;
}

void TableView::showRows() {
    if (_rows.empty()) return;
    int oldFirst = std::exchange(_first, rowAt(offset()));
    int oldEnd = std::exchange(_end, rowAt(offset() + length()) + 1);
    // Put away the rows that left first, so that the new rows can reuse their cells.
    for (int i = oldFirst; i < oldEnd; ++i)
        if (i < _first || i >= _end) putAway(*row(i));
    for (int i = _first; i < _end; ++i)
        if (!row(i)->cell) show(i);
}

void TableView::show(int index) {
    RefPtr<Node> cell = cellAt(index);
    Row* row = this->row(index);
    if (!cell || !row) return;
    row->cell = cell;
    cell->setCascading(true);  // the list can fade
    cell->setSize(row->size);
    Rect box = cell->boundingBox();
    Vec2 corner =
        axis() == Axis::Vertical ? Vec2{0, innerSize().height - row->start - row->size.height} : Vec2{row->start, 0};
    cell->setPosition(cell->position() + corner - Vec2{box.x, box.y});
    content()->addChild(cell, index);
}

void TableView::putAway(Row& row) {
    RefPtr<Node> cell = std::exchange(row.cell, nullptr);
    if (!cell) return;
    content()->removeChild(cell, false);
    bool isEnough = static_cast<int>(_unused.size()) > _end - _first;  // keep at most a screenful
    if (!isEnough) _unused.push_back(cell);
}

Node* TableView::reusableCell() {
    if (_unused.empty()) return nullptr;
    RefPtr<Node> cell = _unused.back();
    _unused.pop_back();
    cell->retain();
    cell->autorelease();
    return cell;
}

void TableView::refresh(int index) {
    if (!cell(index)) return;
    putAway(*row(index));
    show(index);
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

void TableView::contentMoved() {
    showRows();
    ScrollView::contentMoved();
}

void TableView::tapped(Vec2 world) {
    for (int i = _first; i < _end; ++i) {
        RefPtr<Node> cell = this->cell(i);
        if (!cell || !Rect{0, 0, cell->size().width, cell->size().height}.contains(cell->fromWorld(world))) continue;
        notify(onTapped, cell, i);
        return;
    }
}

}  // namespace engine
