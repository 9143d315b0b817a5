#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

// Something that a node does over time. For example, this moves the node, and then calls a function:
//     node->run(sequence({moveTo(0.3f, {100, 0}), call([] { ... })}));
class Action : public Ref {
public:
    virtual void start(Node* target) { _target = target; }  // called by Node::run()
    virtual void stop() { _target = nullptr; }              // called when the action is done, or is stopped earlier
    virtual void step(float seconds) = 0;                   // called in each frame with the time since the last frame
    virtual bool isDone() const = 0;                        // if true after a step, the action ends
    Node* target() const { return _target; }                // null while the action does not run
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }  // the tag is a number, by which Node::actionByTag() finds the action

private:
    Node* _target = nullptr;
    int _tag = 0;
};

// An action of a known duration. In each frame, step() calls update() with the progress, from 0 to exactly 1.
class IntervalAction : public Action {
public:
    explicit IntervalAction(float duration) : _duration(duration) {}  // the duration is in seconds
    float duration() const { return _duration; }
    float elapsed() const { return static_cast<float>(_elapsed); }  // the seconds since start()
    void start(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return _done; }
    virtual void update(float progress) = 0;  // called in each frame; the progress runs from 0 to 1

protected:
    float _duration;

private:
    double _elapsed = 0;
    bool _done = false;
};

IntervalAction* moveTo(float duration, Vec2 position);  // moves the node to that position
IntervalAction* moveBy(float duration, Vec2 distance);  // moves the node by that distance; several such actions add up
IntervalAction* scaleTo(float duration, float scale);
IntervalAction* scaleTo(float duration, float x, float y);
IntervalAction* rotateTo(float duration, float degrees);  // turns the node to this angle, clockwise
IntervalAction* rotateBy(float duration, float degrees);  // turns the node by this angle, clockwise
IntervalAction* fadeTo(float duration, int opacity);      // changes the node's opacity, which is from 0 to 255
inline IntervalAction* fadeOut(float duration) { return fadeTo(duration, 0); }  // makes the node invisible
// Calls `update` in each frame, with the progress from 0 to 1.
IntervalAction* tween(float duration, std::function<void(float progress)> update);
IntervalAction* delay(float duration);                 // in a sequence, makes the next action wait
IntervalAction* call(std::function<void()> function);  // calls the function once
IntervalAction* place(Vec2 position);                  // moves the node to the position at once

IntervalAction* sequence(std::vector<IntervalAction*> actions);  // runs the actions one after another
IntervalAction* together(std::vector<IntervalAction*> actions);  // runs the actions at the same time
IntervalAction* repeat(int times, IntervalAction* action);
Action* repeatForever(IntervalAction* action);  // repeats the action until it is stopped

// Makes the action speed up over the first `start` seconds, and slow down over the last `end` seconds.
IntervalAction* easeEnds(IntervalAction* action, float start, float end);

// These functions change an action's speed, by the usual easing curves of the same names.
IntervalAction* easeIn(IntervalAction* action, float rate);   // begins slowly: the progress becomes progress^rate
IntervalAction* easeOut(IntervalAction* action, float rate);  // ends slowly: the progress becomes progress^(1/rate)
IntervalAction* easeSineOut(IntervalAction* action);          // ends slowly
IntervalAction* easeExponentialOut(IntervalAction* action);   // begins very fast, and ends very slowly
IntervalAction* easeCubicInOut(IntervalAction* action);       // begins and ends slowly

}  // namespace engine
