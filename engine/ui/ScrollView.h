#pragma once
#include "engine/ui/Panel.h"

namespace engine {

enum class ScrollEvent {
    Scrolling,     // a finger drags it
    Moved,         // its content moved, for whatever reason
    ReachedStart,  // the top or the left end
    ReachedEnd,
    Settled  // a run-out or an animated scroll came to rest, also one that code started
};
enum class Axis { Vertical, Horizontal, Both };

// A window on a larger content. A drag moves it and lets it run out; once the finger has gone 20 points in the view's
// own direction, it takes the touch from what lies under it.
class ScrollView : public Panel {
public:
    ScrollView();
    bool init() override;

    Node* content() const { return _content; }  // holds what scrolls; its place is the scrolled way
    Size innerSize() const;
    void setInnerSize(Size size);
    Axis axis() const { return _axis; }
    void setAxis(Axis axis) { _axis = axis; }
    void setBouncing(bool bouncing) { _bouncing = bouncing; }
    void setScrollBar(std::optional<Color> color) { _scrollBar = color; }
    // On at first. Off, cells keep a touch that drags the view, to be dragged out of it.
    void setTakingTouches(bool taking) { _takingTouches = taking; }

    // 0 is the top or the left end, 100 the other. A jump tells nothing but Moved.
    float percent() const;
    void jumpTo(float percent);
    void scrollTo(float percent, float seconds = 0.5f);
    bool isDragged() const { return _dragged; }
    std::function<void(ScrollView*, ScrollEvent)> onScroll;

    void attach(Node* child, int z, const std::string& name) override;  // into the content
    void detach(Node* child, bool cleanUp) override;
    Node* lookUp(const std::string& name) const override;
    void setSize(Size size) override;
    void handleTouch(Touch& touch, TouchPhase phase) override;
    void update(float seconds) override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void moveContent(Vec2 position);               // within its limits
    virtual Vec2 restingPlace(Vec2 wanted) const;  // where a run-out may end
    void glideTo(Vec2 position, float seconds);

private:
    RefPtr<Node> _content;
    Axis _axis = Axis::Vertical;
    bool _bouncing = true, _takingTouches = true, _dragged = false;
    std::optional<Color> _scrollBar;
    struct Glide {
        Vec2 from, to;
        float seconds, elapsed;
    };
    std::optional<Glide> _glide;
    Vec2 _speed;
};

}  // namespace engine
