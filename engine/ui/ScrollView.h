#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger has dragged the content
    Moved,         // the content has moved, by a finger or by code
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
    void setBouncing(bool bouncing) { _bouncing = bouncing; }  // true: the content can move a little beyond its ends
    void setScrollBar(std::optional<Color> color);  // shows a scroll bar in that colour; nullopt: no scroll bar
    // By default, a touch that drags the view is cancelled for the children. With false, the children get these
    // touches, too, so that the player can drag a child out of the view.
    void setClaimingTouches(bool claiming) { _claimingTouches = claiming; }
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    // The node that scrolls. You may also set its position, or run actions on it.
    Node* content() const { return _content; }
    Size innerSize() const { return _content->size(); }
    void setInnerSize(Size size);  // sets the content's size; it is never smaller than the view

    // The scroll position is from 0 for the top or left end to 100 for the other end. jumpTo() sends
    // ScrollEvent::Moved, but no other event.
    float percent() const;                               // returns the scroll position, from 0 to 100
    void jumpTo(float percent);                          // scrolls to that position, without an animation
    void scrollTo(float percent, float seconds = 0.5f);  // scrolls to that position, with an animation
    bool isDragged() const { return _dragging; }
    // How many points a finger has to move before it drags the view. If the finger lifts earlier, this is a tap.
    float minDragDistance() const;

    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool stopActions) override;  // detach(content()) only removes its children
    Node* lookUpChild(const std::string& name) const override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    // The offset is the distance from the start of the content to the part that is visible, in points.
    float offset() const;
    float maxOffset() const;          // returns the offset at which the end of the content is visible
    float length() const;             // returns the view's height if it scrolls vertically, else its width
    void jumpToOffset(float offset);  // scrolls to that offset, without an animation
    void scrollToOffset(float offset, float seconds);  // scrolls to that offset, with an animation
    // Returns the offset at which the present animation will end; without an animation, the present offset.
    float targetOffset() const { return _animation ? _animation->to : offset(); }

    virtual void onContentMoved();           // called after the content has moved, by a finger or by code
    virtual void startInertia(float speed);  // lets the content move on; `speed` is the finger's speed
    virtual void tapItemAt([[maybe_unused]] Vec2 world) {}  // called when the player has tapped the view

private:
    class Content;
    struct Animation {
        float from, to, seconds, elapsed = 0;
        bool isInertia = false;
        float offset() const;  // the content's present offset
        float speed() const;   // the present speed, in points a second
    };
    void addFixedChild(Node* child, int z);           // adds a node that does not scroll with the content
    void setOffset(float offset);                     // moves the content; unlike moveTo(), sends no event at an end
    void updateContentSize(float offset);             // updates the content's size, and scrolls back to `offset`
    void updateBar();                                 // updates the length and position of the scroll bar
    void moveTo(float offset);                        // moves the content; sends an event if it reaches an end
    void stepAnimation(float seconds);                // moves the content by one frame of its animation
    float dragDistance(Vec2 from, Vec2 to) const;     // returns how far a finger drags the content between two points
    void beginTouch(Touch& touch);                    // called when a finger has come down on the view
    void endTouch(Touch& touch, TouchPhase phase);    // called when the finger has lifted; that may be a tap
    void claim(Touch& touch);                         // makes the buttons under the finger ignore this touch
    void stopInertia(Touch& touch);                   // stops the moving content when a finger touches it
    bool isDragStarted(const Touch& touch) const;     // whether the finger has moved far enough to drag the content
    void beginDrag(Touch& touch);                     // lets this finger drag the content from now on
    float ignoredDistance(const Touch& touch) const;  // returns how far the finger moves before the content follows it
    void drag(Touch& touch);                          // called when the finger has moved: this may begin a drag
    void followFinger(const Touch& touch);            // moves the content with the finger that drags it
    void releaseContent();              // called when the finger has lifted: the content moves on by inertia
    void sendEvent(ScrollEvent event);  // calls onScroll

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // the content's size, unless the view is larger
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _claimingTouches = true, _dragging = false;
    bool _wasStopped = false;             // whether the present touch has stopped the moving content
    RefPtr<Touch> _touch;                 // the finger that touches the view, or null
    float _distanceSoFar = 0;             // how much of the finger's way the content has followed or ignored
    float _distanceInFrame = 0;           // how far the finger has dragged the content since the last frame
    float _speed = 0;                     // the finger's speed, in points a second
    std::optional<Animation> _animation;  // inertia, or a scroll that code has started
};

}  // namespace engine
