#include "Element/Room/GridView.h"
#include <algorithm>

using namespace engine;

static Rect snapToFloor(Rect place) {
    constexpr float tolerance = 30;
    if (place.y < 0 && place.y >= -tolerance) place.y = 0;
    return place;
}

// When the player drops furniture at `place`, it snaps to the cells of the floor: its lower right corner moves to the
// nearest corner of a cell. Returns the cell that the furniture then covers with its own lower right corner.
const GridPanel::GridInfo* GridView::getAnchorGridInfo(const Rect& place) const {
    const float backmost = size().height - place.height;  // what is dropped further up moves down to the wall
    const Vec2 lowerRight{place.right(), std::min(place.y, backmost)};
    const GridInfo* cell = getGridInfo(lowerRight);
    if (!cell) return nullptr;

    // The furniture's corner lies somewhere in `cell`. If it is nearest to the lower right corner of `cell`, the
    // furniture ends in `cell`. If it is nearer to the left side, the furniture ends one column further left, and if it
    // is nearer to the upper side, one row further back.
    const Vec2 middle = cell->rect.centre() + Vec2{rowShift / 2, 0};  // of the drawn cell, which slants to the right
    const bool isNearLeftSide = lowerRight.x < middle.x;
    const bool isNearBack = lowerRight.y > middle.y;
    int column = cell->column, row = cell->row;
    if (isNearLeftSide && getGridInfo(column - 1, row)) --column;  // unless the floor ends there
    if (isNearBack && getGridInfo(column, row + 1)) ++row;         // row 0 is at the front
    return getGridInfo(column, row);
}

static int columnsOf(Size piece) { return static_cast<int>(piece.width / GridPanel::cellSize.width); }
static int rowsOf(Size piece) { return static_cast<int>(piece.height / GridPanel::cellSize.height); }

// The cells that a piece covers if the player drops it at `place`; none if any part would be outside of the floor.
std::vector<const GridPanel::GridInfo*> GridView::getUseGridInfoList(const Rect& place) const {
    const GridInfo* anchor = getAnchorGridInfo(place);  // the cell at the piece's lower right corner
    if (!anchor) return {};
    const Size piece{place.width, place.height};
    std::vector<const GridInfo*> cells;
    for (int toTheLeft = 0; toTheLeft < columnsOf(piece); ++toTheLeft) {
        for (int toTheBack = 0; toTheBack < rowsOf(piece); ++toTheBack) {
            const GridInfo* cell = getGridInfo(anchor->column - toTheLeft, anchor->row + toTheBack);
            if (!cell) return {};
            cells.push_back(cell);
        }
    }
    return cells;
}

bool GridView::coversAny(const Node* item, const std::vector<const GridInfo*>& cells) const {
    for (const GridInfo* covered : getUseGridInfoList(item->boundingBox()))
        if (std::ranges::count(cells, covered) > 0) return true;
    return false;
}

// Called in each frame of a drag, to show whether the furniture can be dropped there.
bool GridView::canAddItem(Rect place) const {
    const auto cells = getUseGridInfoList(snapToFloor(place));
    if (cells.empty()) return false;
    for (const GridInfo* cell : cells) {
        const Vec2 lowerLeft{cell->rect.x, cell->rect.y}, upperRight{cell->rect.right(), cell->rect.top()};
        const bool isPaidFor = _paidArea.contains(lowerLeft) && _paidArea.contains(upperRight);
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
    // Older versions saved furniture that hung over the floor's left edge. Moves it onto the floor.
    const int firstPossibleColumn = columnsOf(item->size()) - 1;
    const GridInfo* cell = getGridInfo(std::max(column, firstPossibleColumn), row);
    return cell && addItem(item, *cell);
}

// Puts a piece of furniture on the floor, with its bottom right corner in that of `cell`. false: it does not fit there.
bool GridView::addItem(Node* item, const GridInfo& cell) {
    constexpr Vec2 bottomRight{1, 0};
    item->setAnchor(bottomRight);
    item->setPosition({cell.rect.right(), cell.rect.y});
    if (!canAddItem(item->boundingBox())) return false;
    // Row 0 is at the front. A piece covers those in the rows behind it and, in its own row, those on its left.
    const int drawingOrder = _columns * (_rows - cell.row) + cell.column;
    addChild(item, drawingOrder);
    _items.push_back(item);
    return true;
}

void GridView::removeItem(Node* item) {
    item->removeFromParent();
    std::erase_if(_items, [item](auto& listed) { return listed.get() == item; });
}
