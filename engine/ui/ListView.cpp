#include "engine/ui/ListView.h"
#include <algorithm>

namespace engine {

// ---- List ----

// The items are the children of content(), in the order of their z.

Node* ListView::item(int index) const {
    return index >= 0 && index < count() ? content()->children()[static_cast<std::size_t>(index)].get() : nullptr;
}

int ListView::indexOf(const Node* item) const {
    auto& items = content()->children();
    auto entry = std::find(items.begin(), items.end(), item);
    return entry == items.end() ? -1 : static_cast<int>(entry - items.begin());
}

// Ignores the caller's z: a new item comes last.
void ListView::attach(Node* child, int, const std::string& name) {
    const int z = count() == 0 ? 0 : item(count() - 1)->z() + 1;
    ScrollView::attach(child, z, name);
    arrange();
}

void ListView::insert(Node* newItem, int index) {
    if (index >= count()) {
        append(newItem);
        return;
    }
    const std::vector<RefPtr<Node>> items = content()->children();  // a copy, since setZ() changes the order
    const std::size_t newIndex = std::max(index, 0);
    // A list shows its items in the order of their z: this makes room for the new one.
    const int z = items[newIndex]->z();
    for (std::size_t i = newIndex; i < items.size(); ++i) items[i]->setZ(items[i]->z() + 1);
    ScrollView::attach(newItem, z, newItem->name());
    arrange();
}

void ListView::detach(Node* child, bool stopActions) {
    ScrollView::detach(child, stopActions);
    arrange();
}

void ListView::removeItem(int index) { removeChild(item(index)); }

float ListView::lengthOf(const Node* item) const {
    Rect box = item->boundingBox();
    return axis() == Axis::Vertical ? box.height : box.width;
}

float ListView::startOf(int index) const {
    float start = 0;
    for (int i = 0; i < std::min(index, count()); ++i) start += lengthOf(item(i)) + _spacing;
    return start;
}

float ListView::totalLength() const { return count() > 0 ? startOf(count()) - _spacing : 0; }

void ListView::arrange() {
    const bool isColumn = axis() == Axis::Vertical;
    _arrangedLength = totalLength();
    setInnerSize(isColumn ? Size{size().width, _arrangedLength} : Size{_arrangedLength, size().height});
    float start = 0;
    for (auto& item : content()->children()) {
        const Rect box = item->boundingBox();
        Vec2 corner{start, (size().height - box.height) / 2};
        if (isColumn) corner = {0, innerSize().height - start - box.height};  // y grows upwards
        const Vec2 toCorner = corner - Vec2{box.x, box.y};
        item->setPosition(item->position() + toCorner);
        start += lengthOf(item) + _spacing;
    }
}

void ListView::setSpacing(float spacing) {
    _spacing = spacing;
    arrange();
}

void ListView::setAxis(Axis axis) {
    ScrollView::setAxis(axis);
    arrange();
}

void ListView::setSize(Size size) {
    ScrollView::setSize(size);
    arrange();
}

// Some items may have changed their size after they were added.
void ListView::onEnter() {
    ScrollView::onEnter();
    arrange();
}

void ListView::update(float seconds) {
    if (totalLength() != _arrangedLength) arrange();
    ScrollView::update(seconds);
}

void ListView::jumpToItem(int index) {
    arrange();
    jumpToOffset(startOf(index));
}

void ListView::tapItemAt(Vec2 world) {
    for (int i = 0; i < count(); ++i) {
        const Rect area{0, 0, item(i)->size().width, item(i)->size().height};
        if (!area.contains(item(i)->fromWorld(world))) continue;
        notify(onSelected, this, i);
        return;
    }
}

// ---- Pages ----

int PageView::currentPage() const {
    if (count() == 0 || length() <= 0) return count() - 1;
    return std::clamp(static_cast<int>(std::lround(targetOffset() / length())), 0, count() - 1);
}

void PageView::scrollToPage(int index, float seconds) { scrollToOffset(startOf(index), seconds); }

// Unlike other scroll views, this one always comes to rest on a whole page.
void PageView::startInertia(float speed) {
    constexpr float flickSpeed = 200, turnSeconds = 0.3f;
    const float position = offset() / length();  // in pages: 1.5 is halfway between the pages 1 and 2
    float page = std::round(position);
    if (speed > flickSpeed) page = std::floor(position) + 1;
    if (speed < -flickSpeed) page = std::ceil(position) - 1;
    scrollToPage(static_cast<int>(page), turnSeconds);
}

}  // namespace engine
