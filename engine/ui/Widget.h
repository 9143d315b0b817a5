#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"

namespace engine {

// A node that can be touched, such as a button. It gets the touches on its area, as far as that is visible, while it is
// enabled and setTouchEnabled(true) was called.
class Widget : public Node {
public:
    using TouchFunction = std::function<void(Widget*, TouchPhase)>;

    Widget() { setAnchor({0.5f, 0.5f}); }

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled) { _enabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    // Whether the widget keeps its touches from the nodes behind it; true at first. A list around the widget can still
    // scroll.
    bool isSwallowingTouches() const { return _swallowing; }
    void setSwallowingTouches(bool swallowing) { _swallowing = swallowing; }
    // A widget that is not bright looks disabled, but still gets touches.
    bool isBright() const { return _bright; }
    virtual void setBright(bool bright) { _bright = bright; }

    // Calls the function for each phase of a touch, in place of an earlier function. Also calls setTouchEnabled(true).
    // An empty function only removes the earlier one.
    void onTouch(TouchFunction function);
    // Where the present touch began, in world coordinates.
    Vec2 touchStart() const { return _touch ? _touch->start() : Vec2{}; }
    // Where the finger is now, in world coordinates.
    Vec2 touchLocation() const { return _touch ? _touch->location() : Vec2{}; }
    unsigned firstTapFrame() const { return _touch ? _touch->firstTapFrame() : 0; }  // see Touch::firstTapFrame()
    // Whether a finger is on the widget: if it lifted now, that would be a tap.
    bool isPressed() const { return _isTouched && !_touch->isOver() && isTappedAt(_touch->location()); }

    // Until this is called, a widget that shows a picture has the picture's size.
    void setSize(Size size) override;

    virtual bool contains(Vec2 world) const;  // whether that point is inside the widget
    // Whether a finger that has come down on the widget taps it by lifting at that point. It may be a little outside,
    // since fingers move, and some buttons shrink when they are pressed.
    bool isTappedAt(Vec2 world) const;
    Vec2 nearestPointInside(Vec2 world) const;  // the point of the widget that is nearest to `world`
    // Called for each phase of a touch. An override must call the base version at its end.
    virtual void handleTouch(Touch& touch, TouchPhase phase);

protected:
    // Gives the widget the size of its picture, unless setSize() was called.
    void setDefaultSize(Size size);

private:
    bool _enabled = true, _touchEnabled = false, _swallowing = true, _bright = true;
    bool _isTouched = false, _hasExplicitSize = false;
    RefPtr<Touch> _touch;
    TouchFunction _onTouch;
};

}  // namespace engine
