#include "engine/ui/Widget.h"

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

void Widget::handleTouch(Touch& touch, TouchPhase phase) {
    _touch = &touch;
    if (phase == TouchPhase::Ended && !contains(touch.location())) phase = TouchPhase::Cancelled;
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
