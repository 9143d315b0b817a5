#include "engine/ui/Controls.h"
#include "engine/draw/Canvas.h"
#include <algorithm>

namespace engine {

// ---- Check box ----

void CheckBox::setPictures(const std::string& box, const std::string& tick) {
    _box = loadPicture(box);
    _tick = loadPicture(tick);
    if (_box) fitTo(_box.size);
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
    canvas.picture(_box, area, toWorld, tint);
    if (_selected) canvas.picture(_tick, area, toWorld, tint);
}

// ---- Loading bar ----

void LoadingBar::setPicture(const std::string& picture) {
    _frame = loadPicture(picture);
    if (_frame) fitTo(_frame.size);
}

void LoadingBar::setPercent(float percent) { _percent = std::clamp(percent, 0.f, 100.f); }

void LoadingBar::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    canvas.pictureWithin({0, 0, area.width * _percent / 100, area.height}, _frame, area, toWorld, tint);
}

// ---- Slider ----

void Slider::setPictures(const std::string& bar, const std::string& filled, const std::string& knob) {
    _bar = loadPicture(bar);
    _filled = loadPicture(filled);
    _knob = loadPicture(knob);
    if (_bar) fitTo(_bar.size);
}

void Slider::setPercent(int percent) { _percent = std::clamp(percent, 0, 100); }

void Slider::handleTouch(Touch& touch, TouchPhase phase) {
    int before = _percent;
    if (phase == TouchPhase::Began) {
        claimTouch(touch, this);  // the list around it stands still
        _untouched = _percent;
    }
    if (phase == TouchPhase::Began || phase == TouchPhase::Moved)
        setPercent(static_cast<int>(std::lround(fromWorld(touch.location()).x / size().width * 100)));
    else if (touch.claimer() != this)
        setPercent(_untouched);  // the finger only stopped the list
    if (_percent != before) notify(onChanged, this);
    Widget::handleTouch(touch, phase);
}

void Slider::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    float x = area.width * static_cast<float>(_percent) / 100;
    canvas.picture(_bar, area, toWorld, tint);
    canvas.pictureWithin({0, 0, x, area.height}, _filled, area, toWorld, tint);
    Size knob = _knob.size;
    canvas.picture(_knob, {x - knob.width / 2, (area.height - knob.height) / 2, knob.width, knob.height}, toWorld,
                   tint);
}

}  // namespace engine
