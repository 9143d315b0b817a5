#include "engine/ui/Button.h"
#include "engine/base/Clock.h"
#include "engine/draw/Canvas.h"
#include <algorithm>
#include <cmath>

namespace engine {

void Button::setPictures(const std::string& normal, const std::string& pressed, const std::string& disabled) {
    auto load = [](const std::string& name) { return name.empty() ? SpriteFrame{} : loadPicture(name); };
    setFrames(load(normal), load(pressed), load(disabled));
}

void Button::setFrames(SpriteFrame normal, SpriteFrame pressed, SpriteFrame disabled) {
    _normal = std::move(normal);
    _pressed = std::move(pressed);
    _disabled = std::move(disabled);
    if (_normal) fitTo(_normal.size);
}

void Button::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) _tappedAt = deviceTime();
    Widget::handleTouch(touch, phase);
}

float Button::drawnScale() const {
    constexpr float seconds = 0.22f, shrink = 0.07f, mostPoints = 12;
    const auto progress = static_cast<float>(deviceTime() - _tappedAt) / seconds;
    if (progress < 0 || progress >= 1) return 1;
    const float depth = std::min(shrink, mostPoints / std::max({size().width, size().height, 1.f}));
    const float left = 1 - progress;
    return 1 - depth * left * left * std::cos(progress * 1.5f * static_cast<float>(M_PI));  // swings past 1 once
}

void Button::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    const float scale = drawnScale();
    const Vec2 middle = toParent().apply(Vec2{size().width / 2, size().height / 2});
    const Transform aroundMiddle{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)};
    Widget::visit(canvas, parentToWorld * aroundMiddle, tint);
}

void Button::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    const SpriteFrame& wanted = !isBright() ? _disabled : isPressed() ? _pressed : _normal;
    canvas.picture(wanted ? wanted : _normal, {0, 0, size().width, size().height}, toWorld, tint);
}

}  // namespace engine
