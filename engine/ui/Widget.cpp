#include "engine/ui/Widget.h"
#include <algorithm>

namespace engine {

void Widget::onTouch(TouchFunction function) {
    _touchEnabled = _touchEnabled || function;
    _onTouch = std::move(function);
}

bool Widget::contains(Vec2 world) const {
    Transform placed = toWorld();
    bool isScaledToNothing = placed.a * placed.d == placed.b * placed.c;
    return !isScaledToNothing && Rect{0, 0, size().width, size().height}.contains(placed.inverse().apply(world));
}

Vec2 Widget::nearest(Vec2 world) const {
    const Vec2 centre{size().width / 2, size().height / 2}, way = fromWorld(world) - centre;
    const Vec2 farthest = centre * 0.999f;  // or it might be rounded out again
    return toWorld(centre +
                   Vec2{std::clamp(way.x, -farthest.x, farthest.x), std::clamp(way.y, -farthest.y, farthest.y)});
}

bool Widget::isTappedAt(Vec2 world) const {
    constexpr float drift = 20;
    return nearest(world).distance(world) <= drift;
}

void Widget::handleTouch(Touch& touch, TouchPhase phase) {
    _touch = &touch;
    if (phase != TouchPhase::Moved) _held = phase == TouchPhase::Began;
    notify(_onTouch, this, phase);
}

void Widget::setSize(Size size) {
    _sized = true;
    Node::setSize(size);
}

void Widget::fitTo(Size picture) {
    if (!_sized) Node::setSize(picture);
}

}  // namespace engine
