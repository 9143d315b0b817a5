#pragma once
#include "engine/ui/Panel.h"

namespace engine {

// Only drags, inertia and animated scrolls send events other than Moved.
enum class ScrollEvent {
    Scrolling,     // a finger has dragged the content
    Moved,         // whether by a finger or by code
    ReachedStart,  // the top or left end
    ReachedEnd,
    Settled
};
enum class Axis { Vertical, Horizontal };

// Nodes that are added to the view become children of content(), which scrolls.
class ScrollView : public Panel {
public:
    ScrollView();

    Axis axis() const { return _axis; }
    virtual void setAxis(Axis axis);
    void setBouncing(bool bouncing) { _bouncing = bouncing; }  // whether the content can move a little beyond its ends
    void setScrollBar(std::optional<Color> color);
    // By default, a touch that drags or stops the content is cancelled for the children. With false, they keep it, so
    // that the player can drag a child out of the view.
    void setClaimingTouches(bool claiming) { _claimingTouches = claiming; }
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    // You may also set its position, or run actions on it.
    Node* content() const { return _content; }
    Size innerSize() const { return _content->size(); }
    void setInnerSize(Size size);  // the content is never smaller than the view

    float percent() const;  // 0: the top or left end; 100: the other end
    void jumpTo(float percent);
    void scrollTo(float percent, float seconds = 0.5f);
    bool isDragged() const { return _dragging; }
    // In points. A finger that moves less far taps instead.
    float minDragDistance() const;

    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool stopActions) override;  // detach(content()) only removes its children
    Node* lookUpChild(const std::string& name) const override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    // The distance from the start of the content to its visible part, in points.
    float offset() const;
    float maxOffset() const;
    float length() const;  // the view's height if it scrolls vertically, else its width
    void jumpToOffset(float offset);
    void scrollToOffset(float offset, float seconds);
    float targetOffset() const { return _animation ? _animation->to : offset(); }

    virtual void onContentMoved();           // by a finger or by code
    virtual void startInertia(float speed);  // `speed` is the finger's, in points a second
    virtual void tapItemAt([[maybe_unused]] Vec2 world) {}

private:
    class Content;
    struct Animation {
        float from, to, seconds, elapsed = 0;
        bool isInertia = false;
        float offset() const;
        float speed() const;  // in points a second
    };
    void addFixedChild(Node* child, int z);
    void setOffset(float offset);  // unlike moveTo(), sends no event at an end
    void updateContentSize(float offset);
    void updateBar();
    void moveTo(float offset);
    void stepAnimation(float seconds);
    float dragDistance(Vec2 from, Vec2 to) const;
    void beginTouch(Touch& touch);
    void endTouch(Touch& touch, TouchPhase phase);
    void claim(Touch& touch);
    void stopInertia(Touch& touch);
    bool isDragStarted(const Touch& touch) const;
    void beginDrag(Touch& touch);
    float ignoredDistance(const Touch& touch) const;
    void drag(Touch& touch);
    void followFinger(const Touch& touch);
    void releaseContent();
    void sendEvent(ScrollEvent event);

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // the content's size, unless the view is larger
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _claimingTouches = true, _dragging = false;
    bool _wasStopped = false;  // whether the present touch has stopped the content's inertia
    RefPtr<Touch> _touch;
    float _distanceSoFar = 0;             // the finger's way; its first minDragDistance() points move nothing
    float _distanceInFrame = 0;           // how far the finger has dragged since the last frame
    float _speed = 0;                     // the finger's, in points a second
    std::optional<Animation> _animation;  // inertia, or a scroll that code has started
};

}  // namespace engine
