#include "engine/ui/Widget.h"
#include <algorithm>

namespace engine {

void Widget::setTouchFunction(TouchFunction function) {
    _touchEnabled = _touchEnabled || function;
    _onTouch = std::move(function);
}

bool Widget::contains(Vec2 world) const {
    const Transform transform = toWorld();
    const bool isScaledToNothing = transform.a * transform.d == transform.b * transform.c;
    if (isScaledToNothing) return false;
    return Rect{0, 0, size().width, size().height}.contains(transform.inverse().apply(world));
}

Vec2 Widget::nearestPointInside(Vec2 world) const {
    const Vec2 centre{size().width / 2, size().height / 2};
    const Vec2 max = centre * 0.999f;  // a little inside the edge: else rounding could put the result outside
    const Vec2 fromCentre = fromWorld(world) - centre;
    const Vec2 limited{std::clamp(fromCentre.x, -max.x, max.x), std::clamp(fromCentre.y, -max.y, max.y)};
    return toWorld(centre + limited);
}

bool Widget::canBeTappedAt(Vec2 world) const {
    constexpr float maxDistance = 20;
    return nearestPointInside(world).distance(world) <= maxDistance;
}

void Widget::handleTouch(Touch& touch, TouchPhase phase) {
    _touch = &touch;
    if (phase != TouchPhase::Moved) _isTouched = phase == TouchPhase::Began;
    notify(_onTouch, this, phase);
}

void Widget::setSize(Size size) {
    _hasExplicitSize = true;
    Node::setSize(size);
}

void Widget::setDefaultSize(Size size) {
    if (!_hasExplicitSize) Node::setSize(size);
}

}  // namespace engine
