#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger drags it
    Moved,         // its content moved, for whatever reason
    ReachedStart,  // the top or the left end, by a drag, a run-out or an animated scroll
    ReachedEnd,
    Settled  // it came to rest after one of these, also after one that code started
};
enum class Axis { Vertical, Horizontal };

// A window on a larger content, which it clips. A drag moves it and lets it run out; once the finger has gone 20 points
// in the view's own direction, it takes the touch from what lies under it. Nodes that are added go into the content.
class ScrollView : public Panel {
public:
    ScrollView();

    Axis axis() const { return _axis; }
    virtual void setAxis(Axis axis);
    void setBouncing(bool bouncing) { _bouncing = bouncing; }
    void setScrollBar(std::optional<Color> color);  // always shown; none at first
    // On at first. Off, cells keep a touch that drags the view, to be dragged out of it.
    void setTakingTouches(bool taking) { _takingTouches = taking; }
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    // What scrolls. Code may also place it, or run actions on it.
    Node* content() const { return _content; }
    Size innerSize() const { return _content->size(); }
    void setInnerSize(Size size);  // at least as large as the view; keeps its distance from the start

    // 0 is the top or the left end, 100 the other. A jump tells nothing but Moved.
    float percent() const;
    void jumpTo(float percent);
    void scrollTo(float percent, float seconds = 0.5f);
    bool isDragged() const { return _dragging; }

    void attach(Node* child, int z, const std::string& name) override;
    void detach(Node* child, bool cleanUp) override;  // of the content itself: all that it holds
    Node* lookUp(const std::string& name) const override;
    void setSize(Size size) override;
    void onEnter() override;
    void update(float seconds) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;

protected:
    // The way from the start, in points.
    float offset() const;
    float lastOffset() const;
    float length() const;  // of the view, along its axis
    void jumpToOffset(float offset);
    void scrollToOffset(float offset, float seconds);
    float destination() const { return _glide ? _glide->to : offset(); }
    float along(Vec2 way) const { return _axis == Axis::Vertical ? way.y : -way.x; }

    virtual void contentMoved();
    virtual void runOut(float speed);  // the finger has let go, at so many points a second
    virtual void tapped(Vec2) {}       // in the world, without having scrolled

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
    void moveTo(float offset);  // tells of reached ends
    void glide(float seconds);
    void claim(Touch& touch);
    void catchRunOut(Touch& touch);
    bool beginDrag(Touch& touch);
    void drag(Touch& touch);
    void letGo();
    void tell(ScrollEvent event);

    RefPtr<Node> _content, _bar;
    Size _innerSize;  // as it was asked for
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _takingTouches = true, _dragging = false, _wasCaught = false;
    RefPtr<Touch> _touch;
    float _dragged = 0, _newlyDragged = 0;  // by the touch, and of that since the last frame
    float _speed = 0;                       // of the finger, in points a second
    std::optional<Glide> _glide;
};

}  // namespace engine
