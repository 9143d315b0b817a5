#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };

// One finger on the screen, until it lifts. Positions are in world coordinates, with y up.
class Touch : public Ref {
public:
    Touch(int id, Vec2 start, unsigned firstTapFrame)
        : _id(id), _firstTapFrame(firstTapFrame), _start(start), _previous(start), _location(start) {}
    int id() const { return _id; }  // the number of the finger
    Vec2 start() const { return _start; }
    Vec2 previous() const { return _previous; }  // before the last movement
    Vec2 location() const { return _location; }
    Vec2 delta() const { return _location - _previous; }
    Vec2 locationInView() const;  // from the top left of the screen, with y down
    // The number of the frame in which this touch's series of taps began. Taps are a series if they follow each other
    // quickly at about the same place. A single tap is a series of its own.
    unsigned firstTapFrame() const { return _firstTapFrame; }
    void moveTo(Vec2 location) { _previous = std::exchange(_location, location); }
    // Whether the finger has lifted, or the touch was cancelled. Code that keeps a Touch should check this: a node that
    // has left the scene is not notified of the end.
    bool isOver() const { return _over; }
    void end() { _over = true; }
    // The node that keeps this touch for itself, such as a slider that the finger moves; or null. Scroll views
    // ignore a touch that another node has claimed.
    const Node* claimer() const { return _claimer; }
    void setClaimer(const Node* claimer) { _claimer = claimer; }

private:
    int _id;
    unsigned _firstTapFrame;
    Vec2 _start, _previous, _location;
    bool _over = false;
    const Node* _claimer = nullptr;
};

// Gets touches anywhere on the screen, unless a node in front swallows them. Each finger has a Touch of its own.
struct TouchListener {
    std::function<bool(Touch&)> began;  // returns whether the other functions should be called for this touch
    std::function<void(Touch&)> moved, ended, cancelled;
    bool swallows = false;  // true: nodes behind do not get the touches for which `began` has returned true
};

// While input is disabled, the game ignores the player's touches; everything else continues.
void setInputEnabled(bool enabled);
bool isInputEnabled();

// Called by the window, scripts and tests. The nodes are notified in the next frame. If a touch begins with a `target`,
// only that node gets it.
void feedTouch(int finger, TouchPhase phase, Vec2 world, Node* target = nullptr);

// Called when the app goes to the background, for example because of a phone call.
void cancelTouches();

// The nodes inside `claimer` get TouchPhase::Cancelled, and are not notified of this touch any more. For example, a
// list claims a touch that drags it, so that the button under the finger is not tapped.
void claimTouch(Touch& touch, Node* claimer);

// Returns the nodes that a touch at that point would reach, from front to back. If a node would swallow the touch, that
// node is the last one.
std::vector<Node*> nodesAt(Vec2 world);

}  // namespace engine
