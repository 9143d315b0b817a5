#include "engine/ui/Widget.h"

namespace engine {

void Widget::onTouch(TouchFunction function) {
    _touchEnabled = _touchEnabled || function;
    _onTouch = std::move(function);
}

bool Widget::contains(Vec2 world) const { return Rect{0, 0, size().width, size().height}.contains(fromWorld(world)); }

void Widget::handleTouch(Touch& touch, TouchPhase phase) {
    _touchStart = touch.start();
    _touchLocation = touch.location();
    if (phase == TouchPhase::Ended && !contains(touch.location())) phase = TouchPhase::Cancelled;
    if (auto function = _onTouch) function(this, phase);
}

}  // namespace engine
