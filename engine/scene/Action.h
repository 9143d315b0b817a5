#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <functional>
#include <vector>

namespace engine {

class Node;

// Something that a node does over time:
//     node->run(sequence({moveTo(0.3f, {100, 0}), call([] { ... })}));
class Action : public Ref {
public:
    virtual void start(Node* target) { _target = target; }
    virtual void stop() { _target = nullptr; }  // also called when the action is done
    virtual void step(float seconds) = 0;
    virtual bool isDone() const = 0;
    Node* target() const { return _target; }  // null while the action does not run
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }  // for Node::actionByTag()

private:
    Node* _target = nullptr;
    int _tag = 0;
};

// An action of a known duration, in seconds. update() gets the progress, from 0 to exactly 1.
class IntervalAction : public Action {
public:
    explicit IntervalAction(float duration) : _duration(duration) {}
    float duration() const { return _duration; }
    float elapsed() const { return static_cast<float>(_elapsed); }
    void start(Node* target) override;
    void step(float seconds) override;
    bool isDone() const override { return _done; }
    virtual void update(float progress) = 0;

protected:
    float _duration;

private:
    double _elapsed = 0;
    bool _done = false;
};

IntervalAction* moveTo(float duration, Vec2 position);
IntervalAction* moveBy(float duration, Vec2 distance);  // several such actions add up
IntervalAction* scaleTo(float duration, float scale);
IntervalAction* scaleTo(float duration, float x, float y);
IntervalAction* rotateTo(float duration, float degrees);  // clockwise
IntervalAction* rotateBy(float duration, float degrees);  // clockwise
IntervalAction* fadeTo(float duration, int opacity);      // from 0 to 255
inline IntervalAction* fadeOut(float duration) { return fadeTo(duration, 0); }
IntervalAction* tween(float duration, std::function<void(float progress)> update);
IntervalAction* delay(float duration);
IntervalAction* call(std::function<void()> function);
IntervalAction* place(Vec2 position);  // at once

IntervalAction* sequence(std::vector<IntervalAction*> actions);
IntervalAction* together(std::vector<IntervalAction*> actions);
IntervalAction* repeat(int times, IntervalAction* action);
Action* repeatForever(IntervalAction* action);

// Speeds up over the first `start` seconds, and slows down over the last `end` seconds.
IntervalAction* easeEnds(IntervalAction* action, float start, float end);

// "In" begins slowly, "Out" ends slowly.
IntervalAction* easeIn(IntervalAction* action, float rate);   // the progress becomes progress^rate
IntervalAction* easeOut(IntervalAction* action, float rate);  // the progress becomes progress^(1/rate)
IntervalAction* easeSineOut(IntervalAction* action);
IntervalAction* easeExponentialOut(IntervalAction* action);
IntervalAction* easeCubicInOut(IntervalAction* action);

}  // namespace engine
