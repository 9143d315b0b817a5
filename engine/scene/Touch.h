#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };

// One finger, from touching down to lifting. Positions are in world coordinates (y up), except those "InView" (y down).
class Touch : public Ref {
public:
    Touch(int id, Vec2 start, unsigned firstTapFrame)
        : _id(id), _firstTapFrame(firstTapFrame), _start(start), _previous(start), _location(start) {}
    int id() const { return _id; }
    Vec2 start() const { return _start; }
    Vec2 previous() const { return _previous; }
    Vec2 location() const { return _location; }
    Vec2 delta() const { return _location - _previous; }
    Vec2 locationInView() const;
    // The frame in which the first of a series of taps began. Each tap near the last one, and soon after it, continues
    // the series.
    unsigned firstTapFrame() const { return _firstTapFrame; }
    void moveTo(Vec2 location) { _previous = std::exchange(_location, location); }
    // Whether the finger has lifted. Code that keeps a Touch should check this, since a node that is not in the running
    // scene is not notified of the end.
    bool isOver() const { return _over; }
    void end() { _over = true; }
    // The node that claimed this touch with claimTouch(), or null. A scroll view ignores a touch that another node
    // claimed.
    const Node* claimer() const { return _claimer; }
    void setClaimer(const Node* claimer) { _claimer = claimer; }

private:
    int _id;
    unsigned _firstTapFrame;
    Vec2 _start, _previous, _location;
    bool _over = false;
    const Node* _claimer = nullptr;
};

// Receives touches anywhere on the screen, unless a node in front swallows them. `began` returns whether it wants the
// rest of this touch. Several fingers arrive as separate touches, each with its own id.
struct TouchListener {
    std::function<bool(Touch&)> began;
    std::function<void(Touch&)> moved, ended, cancelled;
    bool swallows = false;
};

// Switches the player's touches off and on; events and timers go on.
void setInputEnabled(bool enabled);
bool isInputEnabled();

// Queues a touch event from the window, the driver or a test. The next frame delivers it. A touch that begins with a
// `target` reaches only that node.
void feedTouch(int finger, TouchPhase phase, Vec2 world, Node* target = nullptr);

// Cancels all touches, since something else has come to the front, such as a phone call.
void cancelTouches();

// Claims a touch for `claimer`. Its descendants that were following the touch get Cancelled.
void claimTouch(Touch& touch, Node* claimer);

// The nodes that a touch at that point would reach, front to back, up to the first that swallows it.
std::vector<Node*> nodesAt(Vec2 world);

}  // namespace engine
