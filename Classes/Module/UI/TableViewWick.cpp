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
    constexpr float gap = 10, rim = 20;
    auto columns = static_cast<float>(count);
    float side = (width - columns * itemWidth - (columns - 1) * gap) / 2;
    rowMargin = columnMargin = gap;
    setSize({width, 0});
    setMargin(rim, rim, side, side);
}

void TableViewWick::setInnerHeight(float height) {
    float change = height - _inner->size().height;
    setSize({size().width, height + _top + _bottom + _slack});
    for (auto& item : _items) item->setY(item->position().y + change);
}

void TableViewWick::setSlack(float slack) {
    float height = size().height + slack - _slack;
    _slack = slack;
    setSize({size().width, height});
}

// Places count from an item's upper left corner.
Vec2 TableViewWick::nextPlace(Vec2 last, float lastWidth, float bottom, float width) const {
    float x = last.x + lastWidth + columnMargin;
    return x + width > _inner->size().width ? Vec2{0, bottom - rowMargin} : Vec2{x, last.y};
}

void TableViewWick::pushBackCustomItem(Widget* item) {
    Size size = item->size();
    if (_items.empty()) {
        setInnerHeight(std::max(_inner->size().height, size.height));
        item->setPosition({0, _inner->size().height});
        return addItem(item);
    }
    const Widget* last = _items.back();
    float bottom = last->position().y;
    for (auto& other : _items) bottom = std::min(bottom, other->position().y - other->size().height);
    Vec2 place = nextPlace(last->position(), last->size().width, bottom, size.width);
    item->setPosition(place);
    addItem(item);
    if (place.y < size.height) setInnerHeight(_inner->size().height + size.height + rowMargin);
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
    auto found = std::ranges::find(_items, item, &RefPtr<Widget>::get);
    return found == _items.end() ? -1 : static_cast<int>(found - _items.begin());
}

int TableViewWick::getIntersectsIndex(const Rect& area) const {
    int best = -1;
    float smallest = 0;
    for (int i = 0; i < static_cast<int>(_items.size()); ++i) {
        Rect box = _items[i]->boundingBox(), both = box.unite(area);
        if (!box.intersects(area) || (best >= 0 && both.width * both.height >= smallest)) continue;
        best = i;
        smallest = both.width * both.height;
    }
    return best;
}

// The items' positions. Also shrinks the inner height to what they need.
std::vector<Vec2> TableViewWick::places() {
    std::vector<Vec2> places;
    float bottom = 0;
    for (std::size_t i = 0; i < _items.size(); ++i) {
        Size size = _items[i]->size();
        places.push_back(i ? nextPlace(places.back(), _items[i - 1]->size().width, bottom, size.width) : Vec2());
        bottom = std::min(bottom, places.back().y - size.height);
    }
    if (!_items.empty() && _inner->size().height > -bottom) setInnerHeight(-bottom);
    for (Vec2& place : places) place.y -= bottom;
    return places;
}

void TableViewWick::pack() {
    auto wanted = places();
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        _items[i]->stopActionByTag(Slide);
        _items[i]->setPosition(wanted[i]);
    }
}

void TableViewWick::packWithAnimation() {
    if (_items.empty()) return notify(onPackAnimationEnd);
    constexpr float seconds = 0.25f;
    const float before = size().height;
    auto wanted = places();
    const float slack = _slack + before - size().height;
    setSlack(slack);
    stopActionByTag(Shrinking);
    if (slack > 0)
        Node::run(tween(seconds, [=, this](float progress) { setSlack(slack * (1 - progress)); }), Shrinking);
    notify(onPackAnimationStart);
    if (std::ranges::equal(_items, wanted, {}, [](auto& item) { return item->position(); }))
        return notify(onPackAnimationEnd);
    slide(wanted, seconds, Packing, onPackAnimationEnd);
}

bool TableViewWick::moveItem(int from, int to, std::function<void()> moved) {
    if (!getItem(from) || !getItem(to) || from == to || _inner->actionByTag(Moving)) return false;
    std::vector<Vec2> places;
    for (auto& item : _items) places.push_back(item->position());
    auto first = _items.begin();
    if (from < to)
        std::rotate(first + from, first + from + 1, first + to + 1);
    else
        std::rotate(first + to, first + from, first + from + 1);
    slide(places, 0.1f, Moving, std::move(moved));
    return true;
}

// The completion action runs on the inner node, not on an item, so items may be removed while they slide.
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
