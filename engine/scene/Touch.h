#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };

// One finger on the screen, until it lifts. In world coordinates, with y up.
class Touch : public Ref {
public:
    Touch(int id, Vec2 start, unsigned firstTapFrame)
        : _id(id), _firstTapFrame(firstTapFrame), _start(start), _previous(start), _location(start) {}
    int id() const { return _id; }  // the number of the finger
    Vec2 start() const { return _start; }
    Vec2 previous() const { return _previous; }
    Vec2 location() const { return _location; }
    Vec2 delta() const { return _location - _previous; }
    Vec2 locationInView() const;  // from the top left of the screen, with y down
    // The frame in which this touch's series of taps began: taps that follow each other quickly at about the same
    // place.
    unsigned firstTapFrame() const { return _firstTapFrame; }
    void moveTo(Vec2 location) { _previous = std::exchange(_location, location); }
    // Whether the finger has lifted, or the touch was cancelled. Who keeps a Touch should check this: a node that has
    // left the scene is not told.
    bool isOver() const { return _over; }
    void end() { _over = true; }
    // The node that keeps this touch for itself, such as a slider; or null. Scroll views then ignore it.
    const Node* claimer() const { return _claimer; }
    void setClaimer(const Node* claimer) { _claimer = claimer; }

private:
    int _id;
    unsigned _firstTapFrame;
    Vec2 _start, _previous, _location;
    bool _over = false;
    const Node* _claimer = nullptr;
};

struct TouchListener {
    std::function<bool(Touch&)> began;  // false: none of the others is called for this touch
    std::function<void(Touch&)> moved, ended, cancelled;
    bool swallows = false;  // true: the nodes behind this one do not get the touches that `began` has accepted
};

void setInputEnabled(bool enabled);
bool isInputEnabled();

// Called by the window, scripts and tests; delivered in the next frame. A touch that begins with a `target` is for that
// node alone.
void feedTouch(int finger, TouchPhase phase, Vec2 world, Node* target = nullptr);

// Called when the app goes to the background.
void cancelTouches();

// Cancels the touch for the nodes inside `claimer`. Lists around it then ignore the touch.
void claimTouch(Touch& touch, Node* claimer);

// The nodes that a touch would reach there, from front to back. One that would swallow it is the last.
std::vector<Node*> nodesAt(Vec2 world);

}  // namespace engine
