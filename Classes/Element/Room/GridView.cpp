#include "Element/Room/GridView.h"
#include <algorithm>

using namespace engine;

// Returns where a piece belongs that was dropped at `place`. A piece slightly below the floor is moved up onto the
// floor.
static Rect snapToFloor(Rect place) {
    constexpr float tolerance = 30;
    if (place.y < 0 && place.y >= -tolerance) place.y = 0;
    return place;
}

// Returns the cell for the bottom right corner of a piece that the player drops at `place`. This is the cell whose own
// bottom right corner is nearest.
const GridPanel::GridInfo* GridView::getAnchorGridInfo(const Rect& place) const {
    const float backmost = size().height - place.height;  // a piece above the floor counts as standing at the back
    const Vec2 corner{place.right(), std::min(place.y, backmost)};
    const GridInfo* cell = getGridInfo(corner);
    if (!cell) return nullptr;
    const float middleOfCell = cell->rect.centre().x + rowShift / 2;  // the cell is drawn slanting to the right
    const bool isInLeftHalf = corner.x < middleOfCell;
    const GridInfo* left = getGridInfo(cell->column - 1, cell->row);  // null at the edge of the floor
    if (isInLeftHalf && left) cell = left;

    const bool isInBackHalf = corner.y > cell->rect.centre().y;
    const GridInfo* behind = getGridInfo(cell->column, cell->row + 1);
    if (isInBackHalf && behind) cell = behind;
    return cell;
}

static int columnsOf(float width) { return static_cast<int>(width / GridPanel::cellSize.width); }

// Returns the cells that a piece covers when the player drops it at `place`. Returns no cells if the piece is not on
// the floor, or would hang over the room's left edge, where the player could not touch a visitor.
std::vector<const GridPanel::GridInfo*> GridView::getUseGridInfoList(const Rect& place) const {
    const GridInfo* anchor = getAnchorGridInfo(place);  // the cell at the piece's bottom right corner
    if (!anchor) return {};
    const int firstColumn = anchor->column - columnsOf(place.width) + 1;
    if (firstColumn < 0) return {};  // the piece would hang over the left edge
    const int rowCount = static_cast<int>(place.height / cellSize.height);
    std::vector<const GridInfo*> cells;
    for (int column = firstColumn; column <= anchor->column; ++column)
        for (int row = anchor->row; row < anchor->row + rowCount; ++row)
            if (const GridInfo* cell = getGridInfo(column, row)) cells.push_back(cell);
    return cells;
}

bool GridView::coversAny(const Node* item, const std::vector<const GridInfo*>& cells) const {
    for (const GridInfo* covered : getUseGridInfoList(item->boundingBox()))
        if (std::ranges::count(cells, covered) > 0) return true;
    return false;
}

// Returns whether a piece fits at `place`: all its cells must be free, and inside the part of the room that the player
// has paid for.
bool GridView::canAddItem(Rect place) const {
    const auto cells = getUseGridInfoList(snapToFloor(place));
    if (cells.empty()) return false;  // the piece is not on the floor, or hangs over its left edge
    for (const GridInfo* cell : cells) {
        const Vec2 lowerLeft{cell->rect.x, cell->rect.y}, upperRight{cell->rect.right(), cell->rect.top()};
        const bool isPaidFor = _addArea.contains(lowerLeft) && _addArea.contains(upperRight);
        if (!isPaidFor) return false;
    }
    for (const auto& other : _items)
        if (coversAny(other, cells)) return false;
    return true;
}

std::optional<GridPanel::GridInfo> GridView::addItem(Node* item) {
    const GridInfo* cell = getAnchorGridInfo(snapToFloor(item->boundingBox()));
    if (!cell || !addItem(item, *cell)) return std::nullopt;
    return *cell;
}

bool GridView::addItem(Node* item, int column, int row) {
    const int firstPossibleColumn = columnsOf(item->size().width) - 1;
    const GridInfo* cell = getGridInfo(std::max(column, firstPossibleColumn), row);
    return cell && addItem(item, *cell);
}

// Puts the piece on the floor, with its bottom right corner on this cell. Returns false if the piece does not fit
// there.
bool GridView::addItem(Node* item, const GridInfo& cell) {
    constexpr Vec2 bottomRight{1, 0};
    item->setAnchor(bottomRight);
    item->setPosition({cell.rect.right(), cell.rect.y});
    if (!canAddItem(item->boundingBox())) return false;
    // The furniture of a row covers the furniture of the rows behind it. Within a row, a piece covers what is on its
    // left.
    const int drawingOrder = _columns * (_rows - cell.row) + cell.column;
    addChild(item, drawingOrder);
    _items.push_back(item);
    return true;
}

void GridView::removeItem(Node* item) {
    item->removeFromParent();
    std::erase_if(_items, [item](auto& listed) { return listed.get() == item; });
}
