#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger is dragging the content
    Moved,         // the content moved, for whatever reason
    ReachedStart,  // the top or left end was reached by a drag, by inertia or by an animated scroll
    ReachedEnd,
    Settled  // the content came to rest after a drag, inertia or an animated scroll
};
enum class Axis { Vertical, Horizontal };

// A clipped window on larger content. Dragging moves the content, which goes on by inertia when the finger lifts. Once
// the finger has moved 20 points along the axis, or 40 where nothing can scroll, the view takes the touch from the
// nodes under it. Added nodes become children of content().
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
    float dragStart() const;  // how many points a finger has to move before it drags the view; until then it taps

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
    float maxOffset() const;
    float length() const;  // of the view, along its axis
    void jumpToOffset(float offset);
    void scrollToOffset(float offset, float seconds);
    float targetOffset() const { return _animation ? _animation->to : offset(); }

    virtual void onContentMoved();
    virtual void startInertia(float speed);  // called when the finger lifts after a drag; in points a second
    virtual void handleTap(Vec2) {}          // a tap that did not scroll, in world coordinates

private:
    class Content;
    struct Animation {
        float from, to, seconds, elapsed = 0;
        bool isInertia = false;
        float offset() const;
        float speed() const;
    };
    void setOffset(float offset);
    void fitContent(float offset);
    void updateBar();
    void moveTo(float offset);  // also reports a reached end
    void stepAnimation(float seconds);
    float dragDistance(const Touch& touch) const;
    void beginTouch(Touch& touch);
    void endTouch(Touch& touch, TouchPhase phase);
    void claim(Touch& touch);
    void stopInertia(Touch& touch);
    bool isDragStarted(const Touch& touch) const;
    void beginDrag(Touch& touch);
    void drag(Touch& touch);
    void releaseContent();
    void report(ScrollEvent event);

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // as passed to setInnerSize()
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _claimingTouches = true, _dragging = false;
    bool _wasStopped = false;  // the present touch has stopped the content's inertia
    RefPtr<Touch> _touch;
    float _dragged = 0, _newlyDragged = 0;  // the distance dragged in all, and since the last frame
    float _speed = 0;                       // of the finger, in points a second
    std::optional<Animation> _animation;    // inertia, or a scroll that code has started
};

}  // namespace engine
