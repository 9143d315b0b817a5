#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"

namespace engine {

// A node that a finger can use. It takes a touch when it and all above it are visible, it is enabled and touchable, and
// the point lies inside it and inside everything that clips it.
class Widget : public Node {
public:
    using TouchFunction = std::function<void(Widget*, TouchPhase)>;

    Widget() { setAnchor({0.5f, 0.5f}); }

    bool isEnabled() const { return _enabled; }
    virtual void setEnabled(bool enabled) { _enabled = enabled; }
    bool isTouchEnabled() const { return _touchEnabled; }
    void setTouchEnabled(bool enabled) { _touchEnabled = enabled; }
    // Whether what lies behind is kept from the touch; on at first.
    bool isSwallowingTouches() const { return _swallowing; }
    void setSwallowingTouches(bool swallowing) { _swallowing = swallowing; }
    // Off: shows that it cannot be used.
    bool isBright() const { return _bright; }
    virtual void setBright(bool bright) { _bright = bright; }

    // One function; an empty one takes it off. Setting one makes the widget touchable.
    void onTouch(TouchFunction function);
    // The touch that the function is told about.
    Vec2 touchStart() const { return _touch ? _touch->start() : Vec2{}; }
    Vec2 touchLocation() const { return _touch ? _touch->location() : Vec2{}; }
    // Whether a finger that began here is still down and over it.
    bool isHeld() const { return _held && !_touch->isOver() && contains(_touch->location()); }

    // Of its own. Without one, a widget that shows a picture is as large as that.
    void setSize(Size size) override;

    virtual bool contains(Vec2 world) const;
    // Called by the frame for each phase; a subclass reacts here, then passes on.
    virtual void handleTouch(Touch& touch, TouchPhase phase);

protected:
    void fitTo(Size picture);

private:
    bool _enabled = true, _touchEnabled = false, _swallowing = true, _bright = true, _held = false, _sized = false;
    RefPtr<Touch> _touch;
    TouchFunction _onTouch;
};

}  // namespace engine
