#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };

// A finger, from its first contact to its last. Places are in the world (y up); in the view's own count y goes down.
class Touch : public Ref {
public:
    Touch(int id, Vec2 start) : _id(id), _start(start), _previous(start), _location(start) {}
    int id() const { return _id; }
    Vec2 start() const { return _start; }
    Vec2 previous() const { return _previous; }
    Vec2 location() const { return _location; }
    Vec2 delta() const { return _location - _previous; }
    Vec2 startInView() const;
    Vec2 previousInView() const;
    Vec2 locationInView() const;
    void moveTo(Vec2 location) { _previous = std::exchange(_location, location); }
    // Whether the finger has left. Whoever keeps a touch asks here: a node that leaves the scene hears no end.
    bool isOver() const { return _over; }
    void end() { _over = true; }
    // Who took it with takeTouch(), or null. What scrolls leaves a touch alone that moves something else.
    const Node* taker() const { return _taker; }
    void setTaker(const Node* taker) { _taker = taker; }

private:
    int _id;
    Vec2 _start, _previous, _location;
    bool _over = false;
    const Node* _taker = nullptr;
};

// Hears touches anywhere on the screen that nothing in front swallowed. `began` says whether it wants the rest of this
// touch; several fingers come one by one, each with its own id.
struct TouchListener {
    std::function<bool(Touch&)> began;
    std::function<void(Touch&)> moved, ended, cancelled;
    bool swallows = false;
};

// Switches the player's touches off and on; events and timers go on.
void setInputEnabled(bool enabled);
bool isInputEnabled();

// What the window, the driver and the tests feed in; the frame deals it out.
void feedTouch(int finger, TouchPhase phase, Vec2 world);

// Takes a touch from all nodes below `taker`; they hear that it was cancelled.
void takeTouch(Touch& touch, Node* taker);

// The nodes that a touch there would reach, front to back, down to the first that swallows it.
std::vector<Node*> nodesAt(Vec2 world);

}  // namespace engine
