#include "engine/ui/Controls.h"
#include "engine/draw/Canvas.h"
#include <algorithm>

namespace engine {

// ---- Check box ----

void CheckBox::setPictures(const std::string& box, const std::string& tick) {
    _box = loadPicture(box);
    _tick = loadPicture(tick);
    if (_box) setDefaultSize(_box.size);
}

void CheckBox::handleTouch(Touch& touch, TouchPhase phase) {
    if (phase == TouchPhase::Ended) {
        _selected = !_selected;
        notify(onChanged, this);
    }
    Widget::handleTouch(touch, phase);
}

void CheckBox::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    canvas.drawPicture(_box, area, toWorld, tint);
    if (_selected) canvas.drawPicture(_tick, area, toWorld, tint);
}

// ---- Loading bar ----

void LoadingBar::setFillPicture(const std::string& picture) {
    _frame = loadPicture(picture);
    if (_frame) setDefaultSize(_frame.size);
}

void LoadingBar::setPercent(float percent) { _percent = std::clamp(percent, 0.f, 100.f); }

void LoadingBar::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    canvas.drawPictureWithin({0, 0, area.width * _percent / 100, area.height}, _frame, area, toWorld, tint);
}

// ---- Slider ----

void Slider::setPictures(const std::string& bar, const std::string& filled, const std::string& knob) {
    _bar = loadPicture(bar);
    _filled = loadPicture(filled);
    _knob = loadPicture(knob);
    if (_bar) setDefaultSize(_bar.size);
}

void Slider::setPercent(int percent) { _percent = std::clamp(percent, 0, 100); }

static void moveKnobTo(Slider& slider, Vec2 world) {
    const float percent = slider.fromWorld(world).x / slider.size().width * 100;
    slider.setPercent(static_cast<int>(std::lround(percent)));
}

// The knob follows the finger until it lifts.
void Slider::handleTouch(Touch& touch, TouchPhase phase) {
    const int percentBefore = _percent;
    switch (phase) {
    case TouchPhase::Began:
        // Keeps a list around the slider from scrolling with the finger. But if that list is still moving, the touch is
        // meant to stop it: the list then claims the touch after the slider, which gets TouchPhase::Cancelled.
        claimTouch(touch, this);
        _percentBeforeTouch = _percent;
        moveKnobTo(*this, touch.location());
        break;
    case TouchPhase::Moved: moveKnobTo(*this, touch.location()); break;
    case TouchPhase::Ended:
    case TouchPhase::Cancelled:
        // A player who has stopped a moving list did not want to change the slider: the knob moves back.
        const bool hasStoppedList = touch.claimer() != this;
        if (hasStoppedList) setPercent(_percentBeforeTouch);
        break;
    }
    if (_percent != percentBefore) notify(onChanged, this);
    Widget::handleTouch(touch, phase);
}

void Slider::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    const Rect area{0, 0, size().width, size().height};
    const float filledWidth = area.width * static_cast<float>(_percent) / 100;
    canvas.drawPicture(_bar, area, toWorld, tint);
    canvas.drawPictureWithin({0, 0, filledWidth, area.height}, _filled, area, toWorld, tint);
    const Size knob = _knob.size;
    const float left = filledWidth - knob.width / 2, bottom = (area.height - knob.height) / 2;
    canvas.drawPicture(_knob, {left, bottom, knob.width, knob.height}, toWorld, tint);
}

}  // namespace engine
