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
    if (_normal) setDefaultSize(_normal.size);
}

void Button::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) _tappedAt = deviceTime();
    Widget::handleTouch(touch, phase);
}

// For a moment after a tap, the button springs back from a smaller size, as if it were elastic. This is the factor for
// its size: it begins at 0.93, for example, rises to 1.01, and ends at 1.
float Button::springScale() const {
    constexpr float duration = 0.22f, maxShrink = 0.07f, maxShrinkInPoints = 12;
    const auto progress = static_cast<float>(deviceTime() - _tappedAt) / duration;
    if (progress < 0 || progress >= 1) return 1;  // below 0 if the device's clock was set back
    const float longerSide = std::max({size().width, size().height, 1.f});
    const float firstShrink = std::min(maxShrink, maxShrinkInPoints / longerSide);
    const float remaining = 1 - progress;
    const float amplitude = firstShrink * remaining * remaining;  // the button swings less and less
    const float angle = progress * 1.5f * static_cast<float>(M_PI);
    return 1 - amplitude * std::cos(angle);  // the cosine is 1 at first (too small), then -1 (too large), and ends at 0
}

void Button::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    const float scale = springScale();
    const Vec2 middle = toParent().apply(Vec2{size().width / 2, size().height / 2});
    const Transform scaleAroundMiddle{scale, 0, 0, scale, middle.x * (1 - scale), middle.y * (1 - scale)};
    Widget::visit(canvas, parentToWorld * scaleAroundMiddle, tint);
}

void Button::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    const SpriteFrame* picture = &_normal;
    if (!isBright())
        picture = &_disabled;
    else if (isPressed())
        picture = &_pressed;
    if (!*picture) picture = &_normal;
    canvas.drawPicture(*picture, {0, 0, size().width, size().height}, toWorld, tint);
}

}  // namespace engine
