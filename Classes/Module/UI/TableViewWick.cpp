#include "Module/UI/TableViewWick.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

enum ActionTag { Slide = 1, Packing, Moving, Shrinking };

bool TableViewWick::init() {
    _inner = make<Node>();
    addChild(_inner);
    return true;
}

void TableViewWick::setSize(Size size) {
    Panel::setSize(size);
    _inner->setPosition({_left, _bottom + _slack});
    _inner->setSize({std::max(size.width - _left - _right, 0.f), std::max(size.height - _top - _bottom - _slack, 0.f)});
}

void TableViewWick::setMargin(float top, float bottom, float left, float right) {
    _top = top;
    _bottom = bottom;
    _left = left;
    _right = right;
    setSize(size());
}

void TableViewWick::setColumns(int count, float itemWidth, float width) {
    constexpr float gap = 10, upperAndLowerMargin = 20;
    const auto columns = static_cast<float>(count);
    const float sideMargin = (width - columns * itemWidth - (columns - 1) * gap) / 2;
    rowMargin = gap;
    columnMargin = gap;
    setSize({width, 0});
    setMargin(upperAndLowerMargin, upperAndLowerMargin, sideMargin, sideMargin);
}

// Keeps the items' distance from the upper edge. Their positions count from the lower one.
void TableViewWick::setInnerHeight(float height) {
    const float growth = height - _inner->size().height;
    setSize({size().width, height + _top + _bottom + _slack});
    for (auto& item : _items) item->setY(item->position().y + growth);
}

void TableViewWick::setSlack(float slack) {
    const float height = size().height + slack - _slack;
    _slack = slack;
    setSize({size().width, height});
}

// The place for an item of that width after the previous one: in the same row when it fits there, or else in a new row
// under the others, which reach down to `bottom`. A place is the position of an item's upper left corner.
Vec2 TableViewWick::nextPlace(Vec2 previous, float previousWidth, float bottom, float width) const {
    const float x = previous.x + previousWidth + columnMargin;
    const bool needsNewRow = x + width > _inner->size().width;
    return needsNewRow ? Vec2{0, bottom - rowMargin} : Vec2{x, previous.y};
}

void TableViewWick::pushBackCustomItem(Widget* item) {
    const Size size = item->size();
    if (_items.empty()) {
        setInnerHeight(std::max(_inner->size().height, size.height));
        item->setPosition({0, _inner->size().height});
        addItem(item);
        return;
    }
    const Widget* previous = _items.back();
    float bottom = previous->position().y;
    for (auto& other : _items) bottom = std::min(bottom, other->position().y - other->size().height);
    const Vec2 place = nextPlace(previous->position(), previous->size().width, bottom, size.width);
    item->setPosition(place);
    addItem(item);
    const bool reachesBelowView = place.y < size.height;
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

int TableViewWick::getIntersectsIndex(const Rect& area) const {
    int bestIndex = -1;
    float smallestUnion = 0;  // the more an item overlaps `area`, the smaller is the rectangle around both
    for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
        const Rect box = _items[i]->boundingBox(), both = box.unite(area);
        const float unionArea = both.width * both.height;
        const bool isBest = bestIndex < 0 || unionArea < smallestUnion;
        if (!box.intersects(area) || !isBest) continue;
        bestIndex = i;
        smallestUnion = unionArea;
    }
    return bestIndex;
}

// Returns the items' places without gaps. Also reduces the inner height to what they need.
std::vector<Vec2> TableViewWick::layOut() {
    std::vector<Vec2> places;  // at first from the upper edge, so y is 0 or less
    float bottom = 0;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        const Size size = _items[i]->size();
        const bool isFirst = i == 0;
        places.push_back(isFirst ? Vec2() : nextPlace(places.back(), _items[i - 1]->size().width, bottom, size.width));
        bottom = std::min(bottom, places.back().y - size.height);
    }
    const float neededHeight = -bottom;
    if (!_items.empty() && _inner->size().height > neededHeight) setInnerHeight(neededHeight);
    for (Vec2& place : places) place.y += neededHeight;  // now from the lower edge, as nodes count
    return places;
}

void TableViewWick::pack() {
    const std::vector<Vec2> places = layOut();
    for (std::size_t i = 0; i < places.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->setPosition(places[i]);
    }
}

void TableViewWick::packWithAnimation() {
    constexpr float seconds = 0.25f;
    if (_items.empty()) {
        notify(onPackAnimationEnd);
        return;
    }

    // layOut() reduces the height at once. The slack restores it, and then goes down to 0.
    const float heightBefore = size().height;
    const std::vector<Vec2> places = layOut();
    const float slack = _slack + heightBefore - size().height;
    setSlack(slack);
    stopActionByTag(Shrinking);
    auto shrink = [this, slack](float progress) { setSlack(slack * (1 - progress)); };
    if (slack > 0) run(tween(seconds, shrink), Shrinking);

    notify(onPackAnimationStart);
    const bool areAllInPlace = std::ranges::equal(_items, places, {}, [](auto& item) { return item->position(); });
    if (areAllInPlace)
        notify(onPackAnimationEnd);
    else
        slide(places, seconds, Packing, onPackAnimationEnd);
}

bool TableViewWick::moveItem(int from, int to, std::function<void()> moved) {
    constexpr float seconds = 0.1f;
    const bool isMoving = _inner->actionByTag(Moving) != nullptr;
    if (!getItem(from) || !getItem(to) || from == to || isMoving) return false;

    // The places stay the same, but the items change their order.
    std::vector<Vec2> places;
    for (auto& item : _items) places.push_back(item->position());
    const auto first = _items.begin();
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
    slide(places, seconds, Moving, std::move(moved));
    return true;
}

// Moves all items to their places. `arrived` is called by an action of the inner node, since items may be removed while
// they slide.
void TableViewWick::slide(const std::vector<Vec2>& places, float seconds, int tag, std::function<void()> arrived) {
    for (std::size_t i = 0; i < places.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->run(moveTo(seconds, places[i]), Slide);
    }
    _inner->stopActionByTag(tag);
    auto end = [this, tag, arrived = std::move(arrived)] {
        _inner->stopActionByTag(tag);  // so that `arrived` may start the next move
        if (arrived) arrived();
    };
    _inner->run(sequence({delay(seconds), call(end)}), tag);
}
