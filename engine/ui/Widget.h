#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"

namespace engine {

// A node that can be touched, such as a button. It gets the touches on the visible part of its area.
class Widget : public Node {
public:
    using TouchFunction = std::function<void(Widget*, TouchPhase)>;

    Widget() { setAnchor({0.5f, 0.5f}); }

    // Touches need both isEnabled() and isTouchEnabled() when the finger comes down.
    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled) { _enabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    // Keeps its touches from the nodes behind it; true at first. A list around it can still scroll.
    bool isSwallowingTouches() const { return _swallowing; }
    void setSwallowingTouches(bool swallowing) { _swallowing = swallowing; }
    // A widget that is not bright looks disabled, but still gets touches.
    bool isBright() const { return _bright; }
    virtual void setBright(bool bright) { _bright = bright; }

    // Called for each phase of a touch. Unless `function` is empty, this also calls setTouchEnabled(true).
    void setTouchFunction(TouchFunction function);
    Touch* touch() const { return _touch.get(); }  // the present or last touch; null if there was none
    // In world coordinates.
    Vec2 touchStart() const { return _touch ? _touch->start() : Vec2{}; }
    Vec2 touchLocation() const { return _touch ? _touch->location() : Vec2{}; }
    // The frame in which the player began to tap here in quick succession.
    unsigned firstTapFrame() const { return _touch ? _touch->firstTapFrame() : 0; }
    // Whether lifting the finger now would be a tap.
    bool isPressed() const { return _isTouched && !_touch->isOver() && canBeTappedAt(_touch->location()); }

    void setSize(Size size) override;  // before that, the widget has the size of its picture

    virtual bool contains(Vec2 world) const;
    // Also true a little outside of the widget, since fingers move, and some buttons shrink when they are pressed.
    bool canBeTappedAt(Vec2 world) const;
    Vec2 nearestPointInside(Vec2 world) const;
    // An override must call the base version at its end.
    virtual void handleTouch(Touch& touch, TouchPhase phase);

protected:
    void setDefaultSize(Size size);  // ignored after a call of setSize()

private:
    bool _enabled = true, _touchEnabled = false, _swallowing = true, _bright = true;
    bool _isTouched = false, _hasExplicitSize = false;
    RefPtr<Touch> _touch;
    TouchFunction _onTouch;
};

}  // namespace engine
