#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// A box that a tap ticks.
class CheckBox : public Widget {
public:
    CheckBox() { setTouchEnabled(true); }
    void setPictures(const std::string& box, const std::string& tick);
    bool isSelected() const { return _selected; }
    void setSelected(bool selected) { _selected = selected; }
    std::function<void(CheckBox*)> onChanged;  // after the player changed it
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _box, _tick;
    bool _selected = false;
};

// A progress bar: shows a percentage of a picture, from the left.
class LoadingBar : public Widget {
public:
    void setPicture(const std::string& picture);
    float percent() const { return _percent; }
    void setPercent(float percent);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 100;
};

// A knob on a bar; a finger anywhere on the bar moves it.
class Slider : public Widget {
public:
    Slider() { setTouchEnabled(true); }
    void setPictures(const std::string& bar, const std::string& filled, const std::string& knob);
    int percent() const { return _percent; }
    void setPercent(int percent);
    std::function<void(Slider*)> onChanged;  // called only for changes by the player
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _bar, _filled, _knob;
    int _percent = 0, _percentBeforeTouch = 0;
};

}  // namespace engine
