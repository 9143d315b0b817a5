#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger has dragged the content
    Moved,         // the content has moved, for whatever reason
    ReachedStart,  // a drag, inertia or an animated scroll has reached the top or left end
    ReachedEnd,    // a drag, inertia or an animated scroll has reached the bottom or right end
    Settled        // the content has stopped after a drag, inertia or an animated scroll
};
enum class Axis { Vertical, Horizontal };

// Shows a part of a larger content, which a finger can drag. When the finger lifts, the content moves on by inertia.
// Once a drag has begun, the buttons under the finger do not get the touch any more. Nodes that are added to the view
// become children of content().
class ScrollView : public Panel {
public:
    ScrollView();

    Axis axis() const { return _axis; }
    virtual void setAxis(Axis axis);                           // sets the direction in which the content scrolls
    void setBouncing(bool bouncing) { _bouncing = bouncing; }  // whether the content can move a little beyond its ends
    void setScrollBar(std::optional<Color> color);  // shows a scroll bar in that colour; nullopt: none, as at first
    // With false, the children also get the touches that drag the view, so that a child can be dragged out of it. True
    // at first.
    void setClaimingTouches(bool claiming) { _claimingTouches = claiming; }  // false: children get them, too
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    // The node that scrolls. You may also set its position, or run actions on it.
    Node* content() const { return _content; }
    Size innerSize() const { return _content->size(); }
    void setInnerSize(Size size);  // the content's size; it is never smaller than the view

    // The start is the top or left end. jumpTo() only sends ScrollEvent::Moved.
    float percent() const;                               // the scroll position: 0 is the start, 100 the end
    void jumpTo(float percent);                          // scrolls without an animation
    void scrollTo(float percent, float seconds = 0.5f);  // scrolls with an animation
    bool isDragged() const { return _dragging; }
    // How many points a finger has to move before it drags the view. If it lifts earlier, that is a tap.
    float minDragDistance() const;

    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool stopActions) override;  // detaching content() removes all of its children
    Node* lookUpChild(const std::string& name) const override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    // The offset is the distance from the start of the content to the part that is visible, in points.
    float offset() const;
    float maxOffset() const;                           // the offset at which the end of the content is visible
    float length() const;                              // the view's height if it scrolls vertically, else its width
    void jumpToOffset(float offset);                   // scrolls without an animation
    void scrollToOffset(float offset, float seconds);  // scrolls with an animation
    // Where the present animation will end; without one, the present offset.
    float targetOffset() const { return _animation ? _animation->to : offset(); }

    virtual void onContentMoved();           // called after the content has moved, for whatever reason
    virtual void startInertia(float speed);  // lets the content move on; `speed` is the finger's, in points a second
    virtual void tapItemAt([[maybe_unused]] Vec2 world) {}  // called when the player has tapped the view

private:
    class Content;
    struct Animation {
        float from, to, seconds, elapsed = 0;
        bool isInertia = false;
        float offset() const;
        float speed() const;
    };
    void setOffset(float offset);                   // moves the content to that offset
    void fitContent(float offset);                  // adapts the content to a new size of the view
    void updateBar();                               // places the scroll bar
    void moveTo(float offset);                      // also sends an event when the content reaches an end
    void stepAnimation(float seconds);              // moves the content by inertia, or for an animated scroll
    float dragDistance(const Touch& touch) const;   // how far the finger has moved along the axis since it came down
    void beginTouch(Touch& touch);                  // called when a finger has come down on the view
    void endTouch(Touch& touch, TouchPhase phase);  // called when the finger has lifted; that may be a tap
    void claim(Touch& touch);                       // the buttons under the finger do not get this touch any more
    void stopInertia(Touch& touch);                 // stops the moving content; usually, the touch then taps no button
    bool isDragStarted(const Touch& touch) const;   // whether the finger has moved far enough to drag the content
    void beginDrag(Touch& touch);                   // called when the finger has moved far enough to drag the content
    void drag(Touch& touch);                        // called when the finger has moved: the content follows it
    void releaseContent();  // called when the finger has lifted: the content moves on by inertia
    void sendEvent(ScrollEvent event);

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // as passed to setInnerSize()
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _claimingTouches = true, _dragging = false;
    bool _wasStopped = false;             // whether the present touch has stopped the moving content
    RefPtr<Touch> _touch;                 // the finger that touches the view, or null
    float _dragged = 0;                   // how far the finger has dragged the content, in points
    float _newlyDragged = 0;              // how far it has done so since the last frame
    float _speed = 0;                     // the finger's speed, in points a second
    std::optional<Animation> _animation;  // inertia, or a scroll that code has started
};

}  // namespace engine
