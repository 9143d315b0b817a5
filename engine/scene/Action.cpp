#include "engine/scene/Action.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/scene/Node.h"
#include <algorithm>

namespace engine {

// Steps the actions of all nodes, in the order in which the nodes got their first action.
class ActionRunner {
public:
    static void add(Node* node, Action* action) {
        node->_actions.push_back({action, frameNumber()});
        if (node->_runnerIndex >= 0) return;
        node->_runnerIndex = static_cast<int>(nodes.size());
        nodes.push_back(node);
    }

    // Stops the actions for which `isWanted` returns true.
    template <class Predicate> static void stop(Node* node, Predicate isWanted) {
        for (auto& running : node->_actions) {
            if (!running.action || !isWanted(running.action.get())) continue;
            RefPtr<Action> action = running.action;
            running.action = nullptr;
            action->stop();
        }
        const bool isBeingDestroyed = node->owners() == 0;
        if (!isStepping || isBeingDestroyed) removeStoppedActions(node);  // else step() does it at its end
    }

    static void step(float seconds) {
        isStepping = true;
        for (std::size_t i = 0; i < nodes.size(); ++i)  // by index, since actions may start others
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
            const bool hasJustBegun = startFrame == frameNumber();  // then time counts from the next frame
            if (!action || hasJustBegun) continue;
            action->step(seconds);
            const bool wasStopped = !action->target();  // by its own step
            if (wasStopped || !action->isDone()) continue;
            action->stop();
            if (i < node->_actions.size() && node->_actions[i].action == action) node->_actions[i].action = nullptr;
        }
    }

    static void removeStoppedActions(Node* node) {
        std::erase_if(node->_actions, [](auto& running) { return !running.action; });
        if (node->_actions.empty()) removeNode(node);
    }

    // Leaves a gap, which step() closes: a loop over the nodes may be running.
    static void removeNode(Node* node) {
        if (node->_runnerIndex >= 0) nodes[node->_runnerIndex] = nullptr;
        node->_runnerIndex = -1;
    }

    static inline std::vector<Node*> nodes;  // each at the index that its _runnerIndex says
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
    ActionRunner::stop(this, [tag](Action* other) { return other->tag() == tag; });
}

void Node::stopAllActions() {
    if (_actions.empty()) return;
    ActionRunner::stop(this, [](Action*) { return true; });
}

// ---- Actions of a known length ----

void IntervalAction::start(Node* target) {
    Action::start(target);
    _elapsed = 0;
    _done = false;
}

void IntervalAction::step(float seconds) {
    constexpr double rounding = 1e-5;
    _elapsed += seconds;
    _done = _elapsed + rounding >= _duration;
    update(_done ? 1 : static_cast<float>(_elapsed / _duration));
}

namespace {

// An action made of two functions. `begin` is called when the action starts. It notes the node's state at that time,
// and returns the function that moves the node: that one is called in each frame, with the progress.
class Motion : public IntervalAction {
public:
    using Update = std::function<void(float progress)>;
    using Begin = std::function<Update(Node*)>;

    Motion(float duration, Begin begin) : IntervalAction(duration), _begin(std::move(begin)) {}
    void start(Node* target) override {
        IntervalAction::start(target);
        _update = _begin(target);
    }
    void update(float progress) override { _update(progress); }

private:
    Begin _begin;
    Update _update;
};

float mix(float from, float to, float progress) { return from * (1 - progress) + to * progress; }
Vec2 mix(Vec2 from, Vec2 to, float progress) { return from * (1 - progress) + to * progress; }

// Several actions, each beginning at its own time.
class Composite : public IntervalAction {
public:
    struct Part {
        float begin;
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

    void update(float progress) override {
        float now = progress * _duration;
        for (Part& part : _parts) {
            if (!target()) return;  // an earlier part stopped this action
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

// An action that drives another one, and starts and stops it along with itself.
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
            _action->update(1);
            if (!target()) return;  // the end of that round stopped this action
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
        const float overrun = _action->elapsed() - _action->duration();  // belongs to the next round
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
    return make<Motion>(duration, [position](Node* node) {
        return [node, from = node->position(), position](float t) { node->setPosition(mix(from, position, t)); };
    });
}

IntervalAction* moveBy(float duration, Vec2 distance) {
    return make<Motion>(duration, [distance](Node* node) {
        return [node, distance, moved = Vec2{}](float t) mutable {
            const Vec2 step = distance * t - moved;
            moved += step;
            node->setPosition(node->position() + step);
        };
    });
}

IntervalAction* scaleTo(float duration, float scale) { return scaleTo(duration, scale, scale); }

IntervalAction* scaleTo(float duration, float x, float y) {
    return make<Motion>(duration, [to = Vec2{x, y}](Node* node) {
        return [node, from = Vec2{node->scaleX(), node->scaleY()}, to](float t) {
            Vec2 scale = mix(from, to, t);
            node->setScale(scale.x, scale.y);
        };
    });
}

IntervalAction* rotateTo(float duration, float degrees) {
    return make<Motion>(duration, [degrees](Node* node) {
        return [node, from = node->rotation(), degrees](float t) { node->setRotation(mix(from, degrees, t)); };
    });
}

IntervalAction* rotateBy(float duration, float degrees) {
    return make<Motion>(duration, [degrees](Node* node) {
        return [node, from = node->rotation(), degrees](float t) { node->setRotation(from + degrees * t); };
    });
}

IntervalAction* fadeTo(float duration, int opacity) {
    return make<Motion>(duration, [to = static_cast<float>(opacity)](Node* node) {
        return [node, from = static_cast<float>(node->opacity()), to](float t) {
            node->setOpacity(static_cast<int>(std::lround(mix(from, to, t))));
            if (t >= 1 && to == 0) node->setFadedOut();
        };
    });
}

IntervalAction* tween(float duration, std::function<void(float)> update) {
    return make<Motion>(duration, [update = std::move(update)](Node*) { return update; });
}

IntervalAction* delay(float duration) {
    return tween(duration, [](float) {});
}

IntervalAction* call(std::function<void()> function) {
    return tween(0, [function = std::move(function)](float) { notify(function); });
}

IntervalAction* place(Vec2 position) { return moveTo(0, position); }

IntervalAction* sequence(std::vector<IntervalAction*> actions) {
    std::vector<Composite::Part> parts;
    float end = 0;
    for (IntervalAction* action : actions) {
        parts.push_back({end, action});
        end += action->duration();
    }
    return make<Composite>(end, std::move(parts));
}

IntervalAction* together(std::vector<IntervalAction*> actions) {
    std::vector<Composite::Part> parts;
    float end = 0;
    for (IntervalAction* action : actions) {
        parts.push_back({0, action});
        end = std::max(end, action->duration());
    }
    return make<Composite>(end, std::move(parts));
}

IntervalAction* repeat(int times, IntervalAction* action) { return make<Repeat>(times, action); }
Action* repeatForever(IntervalAction* action) { return make<RepeatForever>(action); }

IntervalAction* easeEnds(IntervalAction* action, float start, float end) {
    const float speedUp = start / action->duration(), slowDown = end / action->duration();  // as shares of the duration
    const float speed = 2 / (2 - speedUp - slowDown);  // in between, so that the progress ends at 1
    return make<Ease>(action, [=](float t) {
        if (t < speedUp) return speed * t * t / (2 * speedUp);
        if (t > 1 - slowDown) return 1 - speed * (1 - t) * (1 - t) / (2 * slowDown);
        return speed * (t - speedUp / 2);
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
