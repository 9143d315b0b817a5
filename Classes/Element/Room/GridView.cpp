#include "Element/Room/GridView.h"
#include <algorithm>

using namespace engine;

// A piece dropped slightly below the floor is moved up onto it.
static Rect snapToFloor(Rect place) {
    constexpr float tolerance = 30;
    if (place.y < 0 && place.y >= -tolerance) place.y = 0;
    return place;
}

const GridPanel::GridInfo* GridView::getAnchorGridInfo(const Rect& place) const {
    Vec2 corner{place.right(), std::min(place.y, size().height - place.height)};
    const GridInfo* cell = getGridInfo(corner);
    if (!cell) return nullptr;
    if (corner.x < cell->rect.centre().x + roomSkew / 2)
        if (auto* left = getGridInfo(cell->column - 1, cell->row)) cell = left;
    if (cell->rect.centre().y < corner.y)
        if (auto* behind = getGridInfo(cell->column, cell->row + 1)) cell = behind;
    return cell;
}

static int columnsOf(float width) { return static_cast<int>(width / GridPanel::roomCell.width); }

// None for a piece that would hang over the left edge: nobody could reach who sits there.
std::vector<const GridPanel::GridInfo*> GridView::getUseGridInfoList(const Rect& place) const {
    std::vector<const GridInfo*> cells;
    const GridInfo* anchor = getAnchorGridInfo(place);
    if (!anchor) return cells;
    const int first = anchor->column - columnsOf(place.width) + 1,
              rows = static_cast<int>(place.height / roomCell.height);
    if (first < 0) return cells;
    for (int column = first; column <= anchor->column; ++column)
        for (int row = anchor->row; row < anchor->row + rows; ++row)
            if (auto* cell = getGridInfo(column, row)) cells.push_back(cell);
    return cells;
}

bool GridView::canAddItem(Rect place) const {
    auto cells = getUseGridInfoList(snapToFloor(place));
    bool isInside = std::ranges::all_of(cells, [this](auto* cell) {
        return _addArea.contains({cell->rect.x, cell->rect.y}) &&
               _addArea.contains({cell->rect.right(), cell->rect.top()});
    });
    bool isTaken = std::ranges::any_of(_items, [&](auto& item) {
        return std::ranges::any_of(getUseGridInfoList(item->boundingBox()),
                                   [&](auto* taken) { return std::ranges::count(cells, taken) > 0; });
    });
    return !cells.empty() && isInside && !isTaken;
}

std::optional<GridPanel::GridInfo> GridView::addItem(Node* item) {
    const GridInfo* cell = getAnchorGridInfo(snapToFloor(item->boundingBox()));
    if (!cell || !addItem(item, *cell)) return std::nullopt;
    return *cell;
}

bool GridView::addItem(Node* item, int column, int row) {
    const GridInfo* cell = getGridInfo(std::max(column, columnsOf(item->size().width) - 1), row);
    return cell && addItem(item, *cell);
}

bool GridView::addItem(Node* item, const GridInfo& cell) {
    // The cell is the one below the item's bottom right corner.
    item->setAnchor({1, 0});
    item->setPosition({cell.rect.right(), cell.rect.y});
    if (!canAddItem(item->boundingBox())) return false;
    // Nearer rows are drawn in front, and within a row the cells further right.
    const int drawingOrder = _columns * (_rows - cell.row) + cell.column;
    addChild(item, drawingOrder);
    _items.push_back(item);
    return true;
}

void GridView::removeItem(Node* item) {
    item->removeFromParent();
    std::erase_if(_items, [item](auto& listed) { return listed.get() == item; });
}
