#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

class CheckBox : public Widget {
public:
    CheckBox() { setTouchEnabled(true); }
    void setPictures(const std::string& box, const std::string& tick);  // the tick is drawn over the box
    bool isSelected() const { return _selected; }
    void setSelected(bool selected) { _selected = selected; }
    std::function<void(CheckBox*)> onChanged;  // not called by setSelected()
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _box, _tick;
    bool _selected = false;
};

// At 25 percent, it shows the left quarter of its picture.
class LoadingBar : public Widget {
public:
    void setFillPicture(const std::string& picture);
    float percent() const { return _percent; }
    void setPercent(float percent);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    float _percent = 100;
};

// The knob follows a finger that touches the bar anywhere.
class Slider : public Widget {
public:
    Slider() { setTouchEnabled(true); }
    void setPictures(const std::string& bar, const std::string& filled, const std::string& knob);
    int percent() const { return _percent; }
    void setPercent(int percent);
    std::function<void(Slider*)> onChanged;  // not called by setPercent()
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _bar, _filled, _knob;
    int _percent = 0, _percentBeforeTouch = 0;
};

}  // namespace engine
