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
        if (node->_actingAt < 0) {
            node->_actingAt = static_cast<int>(nodes.size());
            nodes.push_back(node);
        }
    }

    template <class Which> static void stop(Node* node, Which which) {
        for (auto& running : node->_actions)
            if (running.action && which(running.action.get())) std::exchange(running.action, nullptr)->stop();
        bool isGoing = node->owners() == 0;
        if (!isStepping || isGoing) tidy(node);
    }

    static void forget(Node* node) {
        if (node->_actingAt >= 0) nodes[node->_actingAt] = nullptr;
        node->_actingAt = -1;
    }

    static void step(float seconds) {
        isStepping = true;
        for (std::size_t i = 0; i < nodes.size(); ++i)
            if (nodes[i] && nodes[i]->isRunning()) step(nodes[i], seconds);
        isStepping = false;

        std::size_t kept = 0;
        for (std::size_t i = 0; i < nodes.size(); ++i) {
            Node* node = nodes[i];
            if (!node) continue;
            tidy(node);
            if (node->_actingAt >= 0) {
                node->_actingAt = static_cast<int>(kept);
                nodes[kept++] = node;
            }
        }
        nodes.resize(kept);
    }

private:
    static void step(RefPtr<Node> node, float seconds) {
        for (std::size_t i = 0; i < node->_actions.size(); ++i) {
            auto [action, since] = node->_actions[i];
            if (!action || since == frameNumber()) continue;
            action->step(seconds);
            if (action->target() && action->isDone()) {
                action->stop();
                if (i < node->_actions.size() && node->_actions[i].action == action) node->_actions[i].action = nullptr;
            }
        }
    }

    static void tidy(Node* node) {
        std::erase_if(node->_actions, [](auto& running) { return !running.action; });
        if (node->_actions.empty()) forget(node);
    }

    static inline std::vector<Node*> nodes;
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

// An action that calls its function for the movement only at the start, so that it begins from the node's state then.
class Motion : public IntervalAction {
public:
    using Update = std::function<void(float)>;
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
            bool isOver = progress >= 1 || now >= part.begin + part.action->duration();
            if (part.state == Part::Done || (now < part.begin && !isOver)) continue;
            if (std::exchange(part.state, isOver ? Part::Done : Part::Running) == Part::Waiting)
                part.action->start(target());
            part.action->update(isOver ? 1 : (now - part.begin) / part.action->duration());
        }
    }

private:
    std::vector<Part> _parts;
};

// An action that drives another one, and starts and stops it along with itself.
template <class Base, class Inner = Base> class Wrapper : public Base {
public:
    explicit Wrapper(Inner* action, auto... forBase) : Base(forBase...), _action(action) {}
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
        float rounds = progress * static_cast<float>(_times);
        while (_round + 1 < _times && rounds >= static_cast<float>(_round + 1) && finishRound())
            _action->start(target());
        if (target()) _action->update(progress >= 1 ? 1 : rounds - static_cast<float>(_round));
    }

private:
    bool finishRound() {
        ++_round;
        _action->update(1);
        return target();
    }

    int _times, _round = 0;
};

class RepeatForever : public Wrapper<Action, IntervalAction> {
public:
    using Wrapper::Wrapper;
    void step(float seconds) override {
        _action->step(seconds);
        if (!target() || !_action->isDone()) return;
        float left = _action->elapsed() - _action->duration();
        _action->start(target());
        if (left > 0 && left < _action->duration()) _action->step(left);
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

IntervalAction* moveBy(float duration, Vec2 way) {
    return make<Motion>(duration, [way](Node* node) {
        return [node, way, gone = Vec2{}](float t) mutable {
            Vec2 step = way * t - gone;
            gone += step;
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
    return make<Motion>(duration, [opacity](Node* node) {
        return [node, from = node->opacity(), opacity](float t) {
            node->setOpacity(
                static_cast<int>(std::lround(mix(static_cast<float>(from), static_cast<float>(opacity), t))));
            if (t >= 1 && opacity == 0) node->setFadedOut();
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
    const float rise = start / action->duration(), fall = end / action->duration(), speed = 2 / (2 - rise - fall);
    return make<Ease>(action, [=](float t) {
        if (t < rise) return speed * t * t / (2 * rise);
        if (t > 1 - fall) return 1 - speed * (1 - t) * (1 - t) / (2 * fall);
        return speed * (t - rise / 2);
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
