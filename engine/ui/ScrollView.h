#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger is dragging the content
    Moved,         // the content moved, for whatever reason
    ReachedStart,  // the top or left end was reached by a drag, by inertia or by an animated scroll
    ReachedEnd,
    Settled  // the content came to rest after any of those three
};
enum class Axis { Vertical, Horizontal };

// A clipped window on larger content. Dragging moves the content, which then runs out by inertia. Once the finger has
// moved 20 points along the axis, or 40 where nothing can scroll, the view takes the touch from the nodes under it.
// Added nodes go into content().
class ScrollView : public Panel {
public:
    ScrollView();

    Axis axis() const { return _axis; }
    virtual void setAxis(Axis axis);
    void setBouncing(bool bouncing) { _bouncing = bouncing; }
    void setScrollBar(std::optional<Color> color);  // a bar is always visible; none by default
    // On by default. When off, children keep a touch that drags the view, so that they can be dragged out of it.
    void setClaimingTouches(bool claiming) { _claimingTouches = claiming; }
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    // The node that scrolls. Code may also position it or run actions on it.
    Node* content() const { return _content; }
    Size innerSize() const { return _content->size(); }
    void setInnerSize(Size size);  // at least the view's size; keeps the scroll offset

    // The scroll position: 0 is the top or left end, 100 the other. jumpTo() reports only ScrollEvent::Moved.
    float percent() const;
    void jumpTo(float percent);
    void scrollTo(float percent, float seconds = 0.5f);
    bool isDragged() const { return _dragging; }
    float dragStart() const;  // the points that a finger has to go before the view follows it; until then it taps

    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool cleanUp) override;  // detaching content() removes all of its children
    Node* lookUp(const std::string& name) const override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    // The scroll distance from the start, in points.
    float offset() const;
    float lastOffset() const;
    float length() const;  // of the view, along its axis
    void jumpToOffset(float offset);
    void scrollToOffset(float offset, float seconds);
    float destination() const { return _glide ? _glide->to : offset(); }
    float along(Vec2 way) const { return _axis == Axis::Vertical ? way.y : -way.x; }

    virtual void contentMoved();
    virtual void runOut(float speed);  // the inertia after the finger lifts; in points a second
    virtual void tapped(Vec2) {}       // a tap that did not scroll, in world coordinates

private:
    class Content;
    struct Glide {
        float from, to, seconds, elapsed = 0;
        bool isRunOut = false;
        float speed() const;
    };
    void place(float offset);
    void fitContent(float offset);
    void placeBar();
    void moveTo(float offset);  // also reports a reached end
    void glide(float seconds);
    void claim(Touch& touch);
    void catchRunOut(Touch& touch);
    bool beginDrag(Touch& touch);
    void drag(Touch& touch);
    void letGo();
    void tell(ScrollEvent event);

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // as passed to setInnerSize()
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _claimingTouches = true, _dragging = false, _wasCaught = false;
    RefPtr<Touch> _touch;
    float _dragged = 0, _newlyDragged = 0;  // the distance dragged in all, and since the last frame
    float _speed = 0;                       // of the finger, in points a second
    std::optional<Glide> _glide;
};

}  // namespace engine
