#include "Module/UI/TableViewWick.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

enum ActionTag { Slide = 1, Packing, Moving, Shrinking };
static constexpr float packSeconds = 0.25f;

bool TableViewWick::init() {
    _inner = make<Node>();
    addChild(_inner);
    return true;
}

void TableViewWick::setSize(Size size) {
    Panel::setSize(size);
    _inner->setPosition({_left, _bottom + _unusedHeight});
    _inner->setSize(
        {std::max(size.width - _left - _right, 0.f), std::max(size.height - _top - _bottom - _unusedHeight, 0.f)});
}

void TableViewWick::setMargin(float top, float bottom, float left, float right) {
    _top = top;
    _bottom = bottom;
    _left = left;
    _right = right;
    setSize(size());
}

// Chooses the margins so that there is space for this many columns, in the middle of `width`.
void TableViewWick::setColumns(int count, float itemWidth, float width) {
    constexpr float gap = 10, upperAndLowerMargin = 20;
    const auto columns = static_cast<float>(count);
    const float sideMargin = (width - columns * itemWidth - (columns - 1) * gap) / 2;
    rowMargin = gap;
    columnMargin = gap;
    setSize({width, 0});  // the height grows with the items
    setMargin(upperAndLowerMargin, upperAndLowerMargin, sideMargin, sideMargin);
}

// Changes the height for the items, and leaves them at the same distance from the upper edge. Their positions count
// from the lower edge, and so have to change.
void TableViewWick::setInnerHeight(float height) {
    const float growth = height - _inner->size().height;
    setSize({size().width, height + _top + _bottom + _unusedHeight});
    for (auto& item : _items) item->setY(item->position().y + growth);
}

void TableViewWick::setUnusedHeight(float unusedHeight) {
    const float height = size().height + unusedHeight - _unusedHeight;
    _unusedHeight = unusedHeight;
    setSize({size().width, height});
}

// Returns the place for an item of this `width` after the previous item: in the same row if there is room, or else in a
// new row. `bottom` is the lowest edge of all items so far. A place is the position of an item's upper left corner.
Vec2 TableViewWick::findNextPlace(Vec2 previous, float previousWidth, float bottom, float width) const {
    const float x = previous.x + previousWidth + columnMargin;
    const bool needsNewRow = x + width > _inner->size().width;
    return needsNewRow ? Vec2{0, bottom - rowMargin} : Vec2{x, previous.y};
}

// Returns the lower edge of the lowest item.
float TableViewWick::getLowestEdge() const {
    float lowest = _items.back()->position().y;
    for (auto& item : _items) lowest = std::min(lowest, item->position().y - item->size().height);
    return lowest;
}

// Appends an item in the next free place, and increases the height if necessary. An item's position is its upper left
// corner, and y grows upwards.
void TableViewWick::pushBackCustomItem(Widget* item) {
    const Size size = item->size();
    if (_items.empty()) {
        setInnerHeight(std::max(_inner->size().height, size.height));
        item->setPosition({0, _inner->size().height});
        addItem(item);
        return;
    }
    const Widget* previous = _items.back();
    const Vec2 place = findNextPlace(previous->position(), previous->size().width, getLowestEdge(), size.width);
    item->setPosition(place);
    addItem(item);
    const float lowerEdge = place.y - size.height;
    const bool reachesBelowView = lowerEdge < 0;
    if (reachesBelowView) setInnerHeight(_inner->size().height + size.height + rowMargin);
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

// Returns the index of the item that is closest to `area`, or -1 if the area touches no item. The closest item is the
// one for which the rectangle around `area` and the item is the smallest.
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

// Returns where the upper left corner of each item belongs if there are no gaps between the items. The caller has to
// move them there. Reduces the height of this view to what the items need.
std::vector<Vec2> TableViewWick::calcPlacesAndFitHeight() {
    // First counts all places from the upper edge of the view. As y grows upwards, the y of each place is 0 or less.
    std::vector<Vec2> places;
    float bottom = 0;  // the lower edge of the lowest item so far
    for (std::size_t i = 0; i < _items.size(); ++i) {
        const Size size = _items[i]->size();
        Vec2 place;
        const bool isFirst = i == 0;
        if (!isFirst) place = findNextPlace(places.back(), _items[i - 1]->size().width, bottom, size.width);
        places.push_back(place);
        bottom = std::min(bottom, place.y - size.height);
    }
    const float neededHeight = -bottom;
    if (!_items.empty() && _inner->size().height > neededHeight) setInnerHeight(neededHeight);
    // Then counts the places from the lower edge, like the positions of all nodes.
    for (Vec2& place : places) place.y += neededHeight;
    return places;
}

// Closes the gaps that removed items have left, at once.
void TableViewWick::pack() {
    const std::vector<Vec2> places = calcPlacesAndFitHeight();
    for (std::size_t i = 0; i < places.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->setPosition(places[i]);
    }
}

// Closes the gaps that removed items have left: all items slide to their new places.
void TableViewWick::packWithAnimation() {
    if (_items.empty()) {
        notify(onPackAnimationEnd);
        return;
    }
    const float heightBefore = size().height;
    const std::vector<Vec2> places = calcPlacesAndFitHeight();
    shrinkGradually(heightBefore);  // a sudden change of height would make the list around this view jump
    notify(onPackAnimationStart);
    const bool areAllInPlace = std::ranges::equal(_items, places, {}, [](auto& item) { return item->position(); });
    if (areAllInPlace)
        notify(onPackAnimationEnd);
    else
        slide(places, packSeconds, Packing, onPackAnimationEnd);
}

// Called when the height of this view was reduced at once. Adds the difference again, as unused height below the items,
// which then shrinks to 0. Otherwise the list around this view would jump.
void TableViewWick::shrinkGradually(float heightBefore) {
    const float unusedHeight = _unusedHeight + heightBefore - size().height;
    setUnusedHeight(unusedHeight);
    stopActionByTag(Shrinking);
    auto shrink = [this, unusedHeight](float progress) { setUnusedHeight(unusedHeight * (1 - progress)); };
    if (unusedHeight > 0) run(tween(packSeconds, shrink), Shrinking);
}

// Moves an item to another index, as when the player drags it there. The items in between give way by one place.
bool TableViewWick::moveItem(int from, int to, std::function<void()> moved) {
    constexpr float seconds = 0.1f;
    const bool isMoving = _inner->actionByTag(Moving) != nullptr;
    if (!getItem(from) || !getItem(to) || from == to || isMoving) return false;

    std::vector<Vec2> places;
    for (auto& other : _items) places.push_back(other->position());
    // The places stay the same, but the items change their order.
    const RefPtr<Widget> item = _items[from];
    _items.erase(_items.begin() + from);
    _items.insert(_items.begin() + to, item);
    slide(places, seconds, Moving, std::move(moved));
    return true;
}

// Lets each item slide to its new place, and then calls `arrived`.
void TableViewWick::slide(const std::vector<Vec2>& places, float seconds, int tag, std::function<void()> arrived) {
    for (std::size_t i = 0; i < places.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->run(moveTo(seconds, places[i]), Slide);
    }
    auto onArrived = [this, tag, arrived = std::move(arrived)] {
        _inner->stopActionByTag(tag);  // else moveItem() would refuse a move that `arrived` starts
        if (arrived) arrived();
    };
    _inner->stopActionByTag(tag);
    // Any item could be removed meanwhile, and its actions with it. So _inner runs this action.
    _inner->run(sequence({delay(seconds), call(onArrived)}), tag);  // `tag` is Packing or Moving
}
