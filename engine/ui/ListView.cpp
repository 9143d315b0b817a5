#include "engine/ui/ListView.h"
#include <algorithm>

namespace engine {

// ---- List ----

// The items are the content's children, in the order of their z.

Node* ListView::item(int index) const {
    return index >= 0 && index < count() ? content()->children()[static_cast<std::size_t>(index)].get() : nullptr;
}

int ListView::indexOf(const Node* item) const {
    auto& items = content()->children();
    auto found = std::find(items.begin(), items.end(), item);
    return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

void ListView::attach(Node* child, int, const std::string& name) {
    ScrollView::attach(child, count() == 0 ? 0 : item(count() - 1)->z() + 1, name);
    arrange();
}

void ListView::insert(Node* item, int index) {
    index = std::clamp(index, 0, count());
    if (index == count()) return append(item);
    auto& items = content()->children();
    int z = items[static_cast<std::size_t>(index)]->z();
    for (auto later = items.begin() + index; later != items.end(); ++later) (*later)->setZ((*later)->z() + 1);
    ScrollView::attach(item, z, item->name());
    arrange();
}

void ListView::detach(Node* child, bool cleanUp) {
    ScrollView::detach(child, cleanUp);
    arrange();
}

void ListView::removeItem(int index) { removeChild(item(index)); }

float ListView::lengthOf(const Node* item) const {
    Rect box = item->boundingBox();
    return axis() == Axis::Vertical ? box.height : box.width;
}

float ListView::startOf(int index) const {
    float start = 0;
    for (int i = 0; i < std::min(index, count()); ++i) start += lengthOf(item(i)) + _margin;
    return start;
}

float ListView::lengthOfAll() const { return count() > 0 ? startOf(count()) - _margin : 0; }

void ListView::arrange() {
    bool isColumn = axis() == Axis::Vertical;
    _arrangedLength = lengthOfAll();
    setInnerSize(isColumn ? Size{size().width, _arrangedLength} : Size{_arrangedLength, size().height});
    float start = 0;
    for (auto& item : content()->children()) {
        Rect box = item->boundingBox();
        Vec2 corner =
            isColumn ? Vec2{0, innerSize().height - start - box.height} : Vec2{start, (size().height - box.height) / 2};
        item->setPosition(item->position() + corner - Vec2{box.x, box.y});
        start += lengthOf(item) + _margin;
    }
}

void ListView::setMargin(float margin) {
    _margin = margin;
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

// Items that got their size after they were added stand right in the first frame too.
void ListView::onEnter() {
    ScrollView::onEnter();
    arrange();
}

void ListView::update(float seconds) {
    if (lengthOfAll() != _arrangedLength) arrange();
    ScrollView::update(seconds);
}

void ListView::jumpToItem(int index) {
    arrange();
    jumpToOffset(startOf(index));
}

void ListView::tapped(Vec2 world) {
    for (int i = 0; i < count(); ++i)
        if (Rect{0, 0, item(i)->size().width, item(i)->size().height}.contains(item(i)->fromWorld(world))) {
            notify(onSelected, this, i);
            return;
        }
}

// ---- Pages ----

int PageView::currentPage() const {
    if (count() == 0 || length() <= 0) return count() - 1;
    return std::clamp(static_cast<int>(std::lround(destination() / length())), 0, count() - 1);
}

void PageView::scrollToPage(int index, float seconds) { scrollToOffset(startOf(index), seconds); }

void PageView::runOut(float speed) {
    constexpr float flick = 200;
    float page = offset() / length();
    float next = speed > flick ? std::floor(page) + 1 : speed < -flick ? std::ceil(page) - 1 : std::round(page);
    scrollToPage(static_cast<int>(next), 0.3f);
}

}  // namespace engine
