#include "engine/scene/Action.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/scene/Node.h"
#include <algorithm>

namespace engine {

// Steps the actions of all nodes, in the order in which the nodes got their first action. The loops go by index, so the
// lists must not become shorter meanwhile: a stopped action is only set to null, and removed at the end.
class ActionRunner {
public:
    static void add(Node* node, Action* action) {
        node->_actions.push_back({action, frameNumber()});
        if (node->_runnerIndex >= 0) return;
        node->_runnerIndex = static_cast<int>(nodes.size());
        nodes.push_back(node);
    }

    template <class Predicate> static void stopIf(Node* node, Predicate mustStop) {
        for (auto& running : node->_actions) {
            if (!running.action || !mustStop(running.action.get())) continue;
            RefPtr<Action> action = running.action;
            running.action = nullptr;
            action->stop();
        }
        const bool isBeingDestroyed = node->ownerCount() == 0;
        if (!isStepping || isBeingDestroyed) removeStoppedActions(node);  // otherwise step() removes them at its end
    }

    static void step(float seconds) {
        isStepping = true;
        for (std::size_t i = 0; i < nodes.size(); ++i)  // by index, since an action may add a node
            if (nodes[i] && nodes[i]->isRunning()) step(nodes[i], seconds);
        isStepping = false;

        for (std::size_t i = 0; i < nodes.size(); ++i)
            if (nodes[i]) removeStoppedActions(nodes[i]);
        std::erase(nodes, nullptr);
        for (std::size_t i = 0; i < nodes.size(); ++i) nodes[i]->_runnerIndex = static_cast<int>(i);
    }

private:
    static void step(RefPtr<Node> node, float seconds) {
        for (std::size_t i = 0; i < node->_actions.size(); ++i) {
            auto [action, startFrame] = node->_actions[i];
            const bool hasJustBegun = startFrame == frameNumber();  // the action's time counts from the next frame on
            if (!action || hasJustBegun) continue;
            action->step(seconds);
            const bool hasStoppedItself = !action->target();
            if (hasStoppedItself || !action->isDone()) continue;
            action->stop();
            const bool isStillListed = i < node->_actions.size() && node->_actions[i].action == action;
            if (isStillListed) node->_actions[i].action = nullptr;
        }
    }

    static void removeStoppedActions(Node* node) {
        std::erase_if(node->_actions, [](auto& running) { return !running.action; });
        if (node->_actions.empty()) removeNode(node);
    }

    // Leaves a null entry to step(), since this may be called within a loop over `nodes`.
    static void removeNode(Node* node) {
        if (node->_runnerIndex >= 0) nodes[node->_runnerIndex] = nullptr;
        node->_runnerIndex = -1;
    }

    static inline std::vector<Node*> nodes;  // all nodes with actions, each at its _runnerIndex
    static inline bool isStepping = false;
};

void stepActions(float seconds) { ActionRunner::step(seconds); }

Action* Node::run(Action* action, int tag) {
    if (!action) return nullptr;
    if (tag) action->setTag(tag);
    ActionRunner::add(this, action);
    action->start(this);
    return action;
}

Action* Node::actionByTag(int tag) const {
    for (auto& running : _actions)
        if (running.action && running.action->tag() == tag) return running.action;
    return nullptr;
}

void Node::stopActionByTag(int tag) {
    ActionRunner::stopIf(this, [tag](Action* other) { return other->tag() == tag; });
}

void Node::stopAllActions() {
    if (_actions.empty()) return;
    ActionRunner::stopIf(this, [](Action*) { return true; });
}

// ---- Actions of a known length ----

void IntervalAction::start(Node* target) {
    Action::start(target);
    _elapsed = 0;
    _done = false;
}

void IntervalAction::step(float seconds) {
    constexpr double rounding = 1e-5;  // the sum of many frames may be a little less than the duration
    _elapsed += seconds;
    _done = _elapsed + rounding >= _duration;
    update(_done ? 1 : static_cast<float>(_elapsed / _duration));
}

namespace {

// For the node's position, scale or rotation.
template <class Value> class ChangeTo : public IntervalAction {
public:
    using Get = Value (*)(const Node& node);
    using Set = void (*)(Node& node, Value value);

    ChangeTo(float duration, Value to, Get get, Set set) : IntervalAction(duration), _to(to), _get(get), _set(set) {}
    void start(Node* target) override {
        IntervalAction::start(target);
        _from = _get(*target);
    }
    void update(float progress) override { _set(*target(), _from * (1 - progress) + _to * progress); }

private:
    Value _from{}, _to;
    Get _get;
    Set _set;
};

class MoveBy : public IntervalAction {
public:
    MoveBy(float duration, Vec2 distance) : IntervalAction(duration), _distance(distance) {}
    void start(Node* target) override {
        IntervalAction::start(target);
        _moved = {};
    }
    void update(float progress) override {
        const Vec2 step = _distance * progress - _moved;
        _moved += step;
        target()->setPosition(target()->position() + step);
    }

private:
    Vec2 _distance, _moved;
};

class RotateBy : public IntervalAction {
public:
    RotateBy(float duration, float degrees) : IntervalAction(duration), _degrees(degrees) {}
    void start(Node* target) override {
        IntervalAction::start(target);
        _from = target->rotation();
    }
    void update(float progress) override { target()->setRotation(_from + _degrees * progress); }

private:
    float _from = 0, _degrees;
};

class FadeTo : public IntervalAction {
public:
    FadeTo(float duration, float opacity) : IntervalAction(duration), _to(opacity) {}
    void start(Node* target) override {
        IntervalAction::start(target);
        _from = static_cast<float>(target->opacity());
    }
    void update(float progress) override {
        Node* node = target();
        const float opacity = _from * (1 - progress) + _to * progress;
        node->setOpacity(static_cast<int>(std::lround(opacity)));
        const bool hasFadedOut = progress >= 1 && _to == 0;
        if (hasFadedOut) node->finishFadeOut();
    }

private:
    float _from = 0, _to;
};

class Tween : public IntervalAction {
public:
    using Update = std::function<void(float progress)>;
    Tween(float duration, Update update) : IntervalAction(duration), _update(std::move(update)) {}
    void update(float progress) override { _update(progress); }

private:
    Update _update;
};

// Runs several actions, each of which begins at its own time.
class Composite : public IntervalAction {
public:
    struct Part {
        float begin;  // in seconds from the start of this action
        RefPtr<IntervalAction> action;
        enum { Waiting, Running, Done } state = Waiting;
    };

    Composite(float duration, std::vector<Part> parts) : IntervalAction(duration), _parts(std::move(parts)) {}

    void start(Node* target) override {
        IntervalAction::start(target);
        for (Part& part : _parts) part.state = Part::Waiting;
    }

    void stop() override {
        IntervalAction::stop();
        for (Part& part : _parts) part.action->stop();
    }

    // Also updates a part that begins and ends within one frame: call() takes no time at all.
    void update(float progress) override {
        float now = progress * _duration;
        for (Part& part : _parts) {
            if (!target()) return;  // an earlier part has stopped this action
            const bool isOver = progress >= 1 || now >= part.begin + part.action->duration();
            const bool hasBegun = isOver || now >= part.begin;
            if (!hasBegun || part.state == Part::Done) continue;
            const bool isFirstUpdate = part.state == Part::Waiting;
            part.state = isOver ? Part::Done : Part::Running;
            if (isFirstUpdate) part.action->start(target());
            part.action->update(isOver ? 1 : (now - part.begin) / part.action->duration());
        }
    }

private:
    std::vector<Part> _parts;
};

template <class Base, class Inner = Base> class Wrapper : public Base {
public:
    explicit Wrapper(Inner* action, auto... baseArguments) : Base(baseArguments...), _action(action) {}
    void start(Node* target) override {
        Base::start(target);
        _action->start(target);
    }
    void stop() override {
        Base::stop();
        _action->stop();
    }

protected:
    RefPtr<Inner> _action;
};

class Repeat : public Wrapper<IntervalAction> {
public:
    Repeat(int times, IntervalAction* action)
        : Wrapper(action, action->duration() * static_cast<float>(times)), _times(times) {}

    void start(Node* target) override {
        _round = 0;
        Wrapper::start(target);
    }
    void update(float progress) override {
        const float position = progress * static_cast<float>(_times);  // 2.5: in the middle of the third round
        const int lastRound = _times - 1;
        while (_round < lastRound && position >= static_cast<float>(_round + 1)) {
            ++_round;
            _action->update(/*progress=*/1);
            if (!target()) return;  // a callback at the end of that round has stopped this action
            _action->start(target());
        }
        _action->update(progress >= 1 ? 1 : position - static_cast<float>(_round));
    }

private:
    int _times, _round = 0;
};

class RepeatForever : public Wrapper<Action, IntervalAction> {
public:
    using Wrapper::Wrapper;
    void step(float seconds) override {
        _action->step(seconds);
        if (!target() || !_action->isDone()) return;
        const float overrun = _action->elapsed() - _action->duration();
        _action->start(target());
        if (overrun > 0 && overrun < _action->duration()) _action->step(overrun);
    }
    bool isDone() const override { return false; }
};

class Ease : public Wrapper<IntervalAction> {
public:
    using Curve = std::function<float(float)>;
    Ease(IntervalAction* action, Curve curve) : Wrapper(action, action->duration()), _curve(std::move(curve)) {}
    void update(float progress) override { _action->update(progress >= 1 ? 1 : _curve(progress)); }

private:
    Curve _curve;
};

}  // namespace

IntervalAction* moveTo(float duration, Vec2 position) {
    return make<ChangeTo<Vec2>>(
        duration, position, [](const Node& node) { return node.position(); },
        [](Node& node, Vec2 value) { node.setPosition(value); });
}

IntervalAction* moveBy(float duration, Vec2 distance) { return make<MoveBy>(duration, distance); }

IntervalAction* scaleTo(float duration, float scale) { return scaleTo(duration, scale, scale); }

IntervalAction* scaleTo(float duration, float x, float y) {
    return make<ChangeTo<Vec2>>(
        duration, Vec2{x, y}, [](const Node& node) { return Vec2{node.scaleX(), node.scaleY()}; },
        [](Node& node, Vec2 value) { node.setScale(value.x, value.y); });
}

IntervalAction* rotateTo(float duration, float degrees) {
    return make<ChangeTo<float>>(
        duration, degrees, [](const Node& node) { return node.rotation(); },
        [](Node& node, float value) { node.setRotation(value); });
}

IntervalAction* rotateBy(float duration, float degrees) { return make<RotateBy>(duration, degrees); }

IntervalAction* fadeTo(float duration, int opacity) { return make<FadeTo>(duration, static_cast<float>(opacity)); }

IntervalAction* tween(float duration, std::function<void(float)> update) {
    return make<Tween>(duration, std::move(update));
}

IntervalAction* delay(float duration) {
    return tween(duration, [](float) {});
}

IntervalAction* call(std::function<void()> function) {
    return tween(/*duration=*/0, [function = std::move(function)](float) { notify(function); });
}

IntervalAction* place(Vec2 position) { return moveTo(/*duration=*/0, position); }

IntervalAction* sequence(std::vector<IntervalAction*> actions) {
    std::vector<Composite::Part> parts;
    float end = 0;
    for (IntervalAction* action : actions) {
        parts.push_back({/*begin=*/end, action});
        end += action->duration();
    }
    return make<Composite>(end, std::move(parts));
}

IntervalAction* together(std::vector<IntervalAction*> actions) {
    std::vector<Composite::Part> parts;
    float end = 0;
    for (IntervalAction* action : actions) {
        parts.push_back({/*begin=*/0, action});
        end = std::max(end, action->duration());
    }
    return make<Composite>(end, std::move(parts));
}

IntervalAction* repeat(int times, IntervalAction* action) { return make<Repeat>(times, action); }
Action* repeatForever(IntervalAction* action) { return make<RepeatForever>(action); }

// Lets a movement, such as the camera's, start and stop gently. It takes no longer than before. `start` and `end` tell
// for how many seconds it speeds up and slows down.
IntervalAction* easeEnds(IntervalAction* action, float start, float end) {
    // The speed rises evenly at the start, stays the same, and falls evenly at the end. The time runs from 0 to 1 here.
    // The progress at a certain time is the area below this graph from 0 to that time, so the whole area has to be 1.
    //
    //     speed |   ________   |
    //           |  /        \  |
    //         0 | /          \ |
    //     time   0  |      |  1
    //         speedUp      1 - slowDown
    const float speedUp = start / action->duration(), slowDown = end / action->duration();
    // The full speed, between the two slopes. The area below the speed's graph is the whole progress, and has to be 1.
    // Below a slope, it is half as large as at full speed. So speed * (1 - speedUp / 2 - slowDown / 2) = 1.
    const float speed = 2 / (2 - speedUp - slowDown);
    // On a slope that takes `length`, the speed after `time` is speed * time / length. The progress until then is the
    // area of a triangle with this height, and `time` as its width.
    auto progressOnSlope = [speed](float length, float time) { return speed * time * time / (2 * length); };
    return make<Ease>(action, [=](float time) {
        const bool isSpeedingUp = time < speedUp, isSlowingDown = time > 1 - slowDown;
        if (isSpeedingUp) return progressOnSlope(speedUp, time);
        if (isSlowingDown) return 1 - progressOnSlope(slowDown, 1 - time);  // mirrors the slope at the start
        return speed * (time - speedUp / 2);  // while speeding up, the action got half as far as at full speed
    });
}

IntervalAction* easeIn(IntervalAction* action, float rate) {
    return make<Ease>(action, [rate](float t) { return std::pow(t, rate); });
}
IntervalAction* easeOut(IntervalAction* action, float rate) {
    return make<Ease>(action, [rate](float t) { return std::pow(t, 1 / rate); });
}
IntervalAction* easeSineOut(IntervalAction* action) {
    return make<Ease>(action, [](float t) { return std::sin(t * static_cast<float>(M_PI_2)); });
}
IntervalAction* easeExponentialOut(IntervalAction* action) {
    return make<Ease>(action, [](float t) { return 1 - std::pow(2.f, -10 * t); });
}
IntervalAction* easeCubicInOut(IntervalAction* action) {
    return make<Ease>(action, [](float t) { return t < 0.5f ? 4 * t * t * t : 1 - std::pow(2 - 2 * t, 3.f) / 2; });
}

}  // namespace engine
