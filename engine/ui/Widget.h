#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"

namespace engine {

// A node that can be touched. It takes a touch when it and all its ancestors are visible, it is enabled and touchable,
// and the point lies inside it and inside every ancestor that clips it.
class Widget : public Node {
public:
    using TouchFunction = std::function<void(Widget*, TouchPhase)>;

    Widget() { setAnchor({0.5f, 0.5f}); }

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled) { _enabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    // Whether the nodes behind get no touches that the widget gets; on by default. Lists around it still scroll.
    bool isSwallowingTouches() const { return _swallowing; }
    void setSwallowingTouches(bool swallowing) { _swallowing = swallowing; }
    // A widget that is not bright is drawn as disabled.
    bool isBright() const { return _bright; }
    virtual void setBright(bool bright) { _bright = bright; }

    // Sets the one touch callback and makes the widget touchable. An empty function removes the callback.
    void onTouch(TouchFunction function);
    // These describe the touch for which the callback is called.
    Vec2 touchStart() const { return _touch ? _touch->start() : Vec2{}; }
    Vec2 touchLocation() const { return _touch ? _touch->location() : Vec2{}; }
    unsigned firstTapFrame() const { return _touch ? _touch->firstTapFrame() : 0; }
    // Whether a finger is pressing the widget, and would tap it by lifting now.
    bool isPressed() const { return _isTouched && !_touch->isOver() && isTappedAt(_touch->location()); }

    // Sets an explicit size. Without one, a widget that shows a picture takes the picture's size.
    void setSize(Size size) override;

    virtual bool contains(Vec2 world) const;
    // Whether a touch that began here and ends there counts as a tap. A little outside will do, since fingers drift and
    // buttons sink when pressed.
    bool isTappedAt(Vec2 world) const;
    Vec2 nearestPointInside(Vec2 world) const;  // the point inside that is closest to `world`
    // Called for each phase of a touch. An override reacts, then calls the base version.
    virtual void handleTouch(Touch& touch, TouchPhase phase);

protected:
    void setDefaultSize(Size size);  // does nothing after setSize()

private:
    bool _enabled = true, _touchEnabled = false, _swallowing = true, _bright = true;
    bool _isTouched = false, _hasExplicitSize = false;
    RefPtr<Touch> _touch;
    TouchFunction _onTouch;
};

}  // namespace engine
