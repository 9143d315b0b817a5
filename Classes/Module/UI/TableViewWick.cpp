#include "Module/UI/TableViewWick.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

enum ActionTag {
    Slide = 1,
    Packing,  // the timer after which packWithAnimation() reports its end
    Moving,   // the timer after which moveItem() reports its end
    Shrinking
};
static constexpr float packSeconds = 0.25f;

bool TableViewWick::init() {
    _inner = make<Node>();
    addChild(_inner);
    return true;
}

void TableViewWick::setSize(Size size) {
    Panel::setSize(size);
    _inner->setPosition({_left, _bottom + _heightBelowItems});
    _inner->setSize(
        {std::max(size.width - _left - _right, 0.f), std::max(size.height - _top - _bottom - _heightBelowItems, 0.f)});
}

void TableViewWick::setMargin(float top, float bottom, float left, float right) {
    _top = top;
    _bottom = bottom;
    _left = left;
    _right = right;
    setSize(size());
}

void TableViewWick::centerColumns(int count, float itemWidth, float width) {
    constexpr float gap = 10, upperAndLowerMargin = 20;
    const auto columns = static_cast<float>(count);
    const float sideMargin = (width - columns * itemWidth - (columns - 1) * gap) / 2;
    rowMargin = gap;
    columnMargin = gap;
    setSize({width, 0});  // the height grows with the items
    setMargin(upperAndLowerMargin, upperAndLowerMargin, sideMargin, sideMargin);
}

// The items stay at the same distance from the upper edge, but their positions count from the lower one.
void TableViewWick::setInnerHeight(float height) {
    const float growth = height - _inner->size().height;
    setSize({size().width, height + _top + _bottom + _heightBelowItems});
    for (auto& item : _items) item->setY(item->position().y + growth);
}

void TableViewWick::setHeightBelowItems(float heightBelowItems) {
    const float height = size().height + heightBelowItems - _heightBelowItems;
    _heightBelowItems = heightBelowItems;
    setSize({size().width, height});
}

float TableViewWick::getLowestEdge() const {
    float lowest = _items.back()->position().y;
    for (auto& item : _items) lowest = std::min(lowest, item->position().y - item->size().height);
    return lowest;
}

// Appends an item: beside the last one if there is room, or else in a new row below all others. The position of an item
// is that of its upper left corner, and y counts from the lower edge of the view.
void TableViewWick::pushBackCustomItem(Widget* item) {
    const Size size = item->size();
    if (_items.empty()) {
        setInnerHeight(std::max(_inner->size().height, size.height));
        item->setPosition({0, _inner->size().height});
        addItem(item);
        return;
    }
    const Widget* previous = _items.back();
    Vec2 place{previous->position().x + previous->size().width + columnMargin, previous->position().y};
    const bool needsNewRow = place.x + size.width > _inner->size().width;
    if (needsNewRow) place = {0, getLowestEdge() - rowMargin};
    item->setPosition(place);
    addItem(item);
    // A new row can lie below the lower edge of the view. Then the view grows downwards by this row. As y counts from
    // the lower edge, setInnerHeight() also gives all items a larger y, so that they stay where they are on the screen.
    const bool reachesBelowView = place.y - size.height < 0;
    if (reachesBelowView) setInnerHeight(_inner->size().height + rowMargin + size.height);
}

void TableViewWick::addItem(Widget* item) {
    item->setAnchor({0, 1});
    _inner->addChild(item);
    _items.emplace_back(item);
}

void TableViewWick::pushBackCell(Node* content, Size size) {
    auto* item = make<Panel>();
    item->setSize(size);
    content->setPosition({size.width / 2, size.height / 2});
    item->addChild(content);
    pushBackCustomItem(item);
}

void TableViewWick::removeItem(Widget* item) {
    RefPtr<Widget> alive = item;
    std::erase(_items, alive);
    if (item && item->parent() == _inner) _inner->removeChild(item);
}

void TableViewWick::removeAllItems() {
    _items.clear();
    _inner->removeAllChildren();
}

Widget* TableViewWick::getItem(int index) const {
    return index < 0 || index >= static_cast<int>(_items.size()) ? nullptr : _items[index].get();
}

int TableViewWick::getIndex(const Widget* item) const {
    auto position = std::ranges::find(_items, item, &RefPtr<Widget>::get);
    return position == _items.end() ? -1 : static_cast<int>(position - _items.begin());
}

// Finds the item under something that the player drags, for example. Of several, the closest one counts: the closer it
// is, the smaller is the rectangle around both.
int TableViewWick::getIntersectsIndex(const Rect& area) const {
    int closest = -1;
    float smallestSize = 0;
    for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
        const Rect box = _items[i]->boundingBox();
        if (!box.intersects(area)) continue;
        const Rect rectangleAroundBoth = box.unite(area);
        const float size = rectangleAroundBoth.width * rectangleAroundBoth.height;
        const bool isClosest = closest < 0 || size < smallestSize;
        if (!isClosest) continue;
        closest = i;
        smallestSize = size;
    }
    return closest;
}

// The items stand in rows, like the words of a text.
TableViewWick::Arrangement TableViewWick::calculateArrangement() const {
    Arrangement arrangement;
    float x = 0, depth = 0;  // `depth`: from the upper edge
    for (auto& item : _items) {
        const Size size = item->size();
        const bool isFirst = arrangement.places.empty();
        const bool needsNewRow = !isFirst && x + size.width > _inner->size().width;
        if (needsNewRow) {
            x = 0;
            depth = arrangement.height + rowMargin;
        }
        arrangement.places.push_back({x, depth});
        arrangement.height = std::max(arrangement.height, depth + size.height);
        x = x + size.width + columnMargin;
    }
    // The y of a position counts from the lower edge.
    for (Vec2& place : arrangement.places) place.y = arrangement.height - place.y;
    return arrangement;
}

void TableViewWick::shrinkTo(float innerHeight) {
    if (_inner->size().height > innerHeight) setInnerHeight(innerHeight);
}

// Arranges all items anew, for example when some were removed: the others close the gaps at once, without an animation.
void TableViewWick::pack() {
    if (_items.empty()) return;
    const Arrangement arrangement = calculateArrangement();
    shrinkTo(arrangement.height);
    for (std::size_t i = 0; i < _items.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->setPosition(arrangement.places[i]);
    }
}

// Closes the gap that a removed item has left, such as a photo that the player has deleted: the others slide together,
// and the view becomes lower.
void TableViewWick::packWithAnimation() {
    if (_items.empty()) {
        notify(onPackAnimationEnd);
        return;
    }
    const float heightBefore = size().height;
    const Arrangement arrangement = calculateArrangement();
    // The part of the view with the items becomes lower at once. But empty space below them keeps the whole view as
    // high as before, and then shrinks step by step: otherwise, what is below the view would jump up.
    shrinkTo(arrangement.height);
    shrinkGradually(heightBefore);
    notify(onPackAnimationStart);
    const bool areAllInPlace =
        std::ranges::equal(_items, arrangement.places, {}, [](auto& item) { return item->position(); });
    if (areAllInPlace) {  // such as when the last item was removed
        notify(onPackAnimationEnd);
        return;
    }
    slide(arrangement.places, packSeconds);
    callAfterSlide(packSeconds, /*tag=*/Packing, onPackAnimationEnd);
}

// Empty space below the items takes the lost height, and shrinks to 0 step by step: otherwise the list around this view
// would jump.
void TableViewWick::shrinkGradually(float heightBefore) {
    const float heightBelowItems = _heightBelowItems + heightBefore - size().height;
    setHeightBelowItems(heightBelowItems);
    stopActionByTag(Shrinking);
    auto shrink = [this, heightBelowItems](float progress) { setHeightBelowItems(heightBelowItems * (1 - progress)); };
    if (heightBelowItems > 0) run(tween(packSeconds, shrink), Shrinking);
}

// Moves an item to another index, as when the player drags it there. The items in between give way by one place.
bool TableViewWick::moveItem(int from, int to, std::function<void()> moved) {
    constexpr float seconds = 0.1f;
    const bool isMoving = _inner->actionByTag(Moving) != nullptr;
    if (!getItem(from) || !getItem(to) || from == to || isMoving) return false;

    // The places stay the same, but the items change their order.
    std::vector<Vec2> places;
    for (auto& other : _items) places.push_back(other->position());
    const RefPtr<Widget> item = _items[from];
    _items.erase(_items.begin() + from);
    _items.insert(_items.begin() + to, item);
    slide(places, seconds);
    callAfterSlide(seconds, Moving, std::move(moved));
    return true;
}

void TableViewWick::slide(const std::vector<Vec2>& places, float seconds) {
    for (std::size_t i = 0; i < places.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->run(moveTo(seconds, places[i]), Slide);
    }
}

// Calls `arrived` when the items have slid to their new places. Until then, a timer with this tag runs: by the tag
// Moving, moveItem() sees that an item is still on its way, and moves no other one.
void TableViewWick::callAfterSlide(float seconds, int tag, std::function<void()> arrived) {
    auto onArrived = [this, tag, arrived = std::move(arrived)] {
        // The timer would still count as running here. But `arrived` may already call moveItem() for the next item.
        _inner->stopActionByTag(tag);
        if (arrived) arrived();
    };
    // The timer belongs to _inner, the parent of the items: each item could be removed before the end, with its timers.
    _inner->stopActionByTag(tag);
    _inner->run(sequence({delay(seconds), call(onArrived)}), tag);
}
