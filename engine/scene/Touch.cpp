#include "engine/scene/Touch.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/draw/View.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <map>

namespace engine {

namespace {

struct Fed {
    int finger;
    TouchPhase phase;
    Vec2 world;
    RefPtr<Node> target = nullptr;
};

struct Held {
    RefPtr<Touch> touch;
    std::vector<RefPtr<Node>> takers;  // front to back
};

std::vector<Fed> fed;
std::map<int, Held> held;  // by finger
bool inputEnabled = true;

// The node, when it is a widget that takes a touch there.
Widget* widgetAt(Node* node, Vec2 world) {
    auto* widget = dynamic_cast<Widget*>(node);
    return widget && widget->isEnabled() && widget->isTouchEnabled() && widget->contains(world) ? widget : nullptr;
}

bool takes(Node* node, Vec2 world) { return !node->isFadedOut() && (node->touchListener() || widgetAt(node, world)); }

bool swallows(Node* node, Vec2 world) {
    Widget* widget = widgetAt(node, world);
    return (widget && widget->isSwallowingTouches()) || (node->touchListener() && node->touchListener()->swallows);
}

bool isBelow(const Node* node, const Node* ancestor) {
    const Node* above = node->parent();
    return above && (above == ancestor || isBelow(above, ancestor));
}

bool isListAround(const Node* node, const Node* other) {
    return dynamic_cast<const ScrollView*>(node) && isBelow(other, node);
}

bool ignoresTouches(const Node* node) { return node && (node->isIgnoringTouches() || ignoresTouches(node->parent())); }

void collect(Node* node, Vec2 world, std::vector<Node*>& found) {
    if (!node->isVisible() || (node->isFadedOut() && node->isCascading())) return;
    auto& children = node->children();
    auto child = children.rbegin();
    if (!node->hides(world))
        for (; child != children.rend() && (*child)->z() >= 0; ++child) collect(child->get(), world, found);
    if (takes(node, world)) found.push_back(node);
    if (!node->hides(world))
        for (; child != children.rend(); ++child) collect(child->get(), world, found);
}

std::vector<RefPtr<Node>> reachable(Vec2 world) {
    std::vector<Node*> found;
    Scene* scene = runningScene();
    if (scene && !dynamic_cast<TransitionScene*>(scene)) collect(scene, world, found);
    return {found.begin(), found.end()};
}

// Whether a finger that lifts there taps the widget: a popup may have opened over it since the finger came down.
bool isTapped(Widget* widget, Vec2 world) {
    if (!widget->isTappedAt(world)) return false;
    const Vec2 aim = widget->nearest(world);
    for (auto& node : reachable(aim)) {
        if (node == widget) return true;
        if (Widget* cover = widgetAt(node, aim); cover && cover->isSwallowingTouches()) break;
    }
    return false;
}

void tell(Node* node, Touch& touch, TouchPhase phase) {
    if (!node->isRunning()) return;
    if (ignoresTouches(node)) {
        if (phase == TouchPhase::Moved) return;
        phase = TouchPhase::Cancelled;
    }
    // A widget that was disabled during the touch still hears its end.
    if (auto* widget = dynamic_cast<Widget*>(node);
        widget && (widget->isTouchEnabled() || phase != TouchPhase::Moved)) {
        bool isLost = phase == TouchPhase::Ended && !isTapped(widget, touch.location());
        widget->handleTouch(touch, isLost ? TouchPhase::Cancelled : phase);
    }
    if (auto* listener = node->touchListener()) {
        auto function = phase == TouchPhase::Moved   ? listener->moved
                        : phase == TouchPhase::Ended ? listener->ended
                                                     : listener->cancelled;
        if (function) function(touch);
    }
}

// Offers the touch to a node. Returns whether the node takes it, and whether it swallows it.
std::pair<bool, bool> offer(Node* node, Touch& touch) {
    if (ignoresTouches(node)) return {false, swallows(node, touch.location())};
    bool taken = false, swallowed = false;
    if (Widget* widget = widgetAt(node, touch.location())) {
        taken = true;
        swallowed = widget->isSwallowingTouches();
        widget->handleTouch(touch, TouchPhase::Began);
    }
    if (auto* listener = node->touchListener()) {
        bool swallows = listener->swallows;
        if (auto began = listener->began; began && began(touch)) {
            taken = true;
            swallowed |= swallows;
        }
    }
    return {taken, swallowed};
}

// The present series of taps. It ends when the finger taps elsewhere, or stays off the screen for a moment.
struct Taps : Ref {
    Vec2 last;
    unsigned start = 0;  // the frame in which the first of them began
};
Taps& taps = *new Taps;
const std::string justLifted = "just_lifted";

unsigned startOfTaps(Vec2 place) {
    constexpr float reach = 50;  // 5 mm on a phone
    if (!isScheduled(&taps, justLifted) || place.distance(taps.last) > reach) taps.start = frameNumber();
    taps.last = place;
    return taps.start;
}

void lift(Touch& touch) {
    constexpr float moment = 0.6f;
    touch.end();
    scheduleOnce(&taps, justLifted, moment, {});
}

void deal(const Fed& event);

void begin(const Fed& event) {
    // Cancel a previous touch of this finger whose end was never reported.
    if (held.contains(event.finger)) deal({event.finger, TouchPhase::Cancelled, event.world});
    TextField::noticeTouch(event.world);
    Held& hold = held[event.finger];
    hold.touch = make<Touch>(event.finger, event.world, startOfTaps(event.world));
    RefPtr<Touch> touch = hold.touch;
    RefPtr<Node> swallower;  // hides the touch from the nodes behind, but not from the lists around it
    for (auto& node : reachable(event.world)) {
        if (event.target && event.target != node) continue;
        if (!node->isRunning()) continue;  // removed by the handler of a node in front
        if (swallower && !isListAround(node.get(), swallower.get())) continue;
        auto [taken, swallowed] = offer(node.get(), *touch);
        if (taken) held[event.finger].takers.push_back(node);
        if (swallowed && !swallower) swallower = node;
    }
}

void deal(const Fed& event) {
    if (event.phase == TouchPhase::Began) return begin(event);
    auto hold = held.find(event.finger);
    if (hold == held.end()) return;
    RefPtr<Touch> touch = hold->second.touch;
    touch->moveTo(event.world);
    if (event.phase != TouchPhase::Moved) lift(*touch);
    auto takers = hold->second.takers;
    if (event.phase != TouchPhase::Moved) held.erase(hold);
    for (auto& node : takers) {
        // A node in front may have taken the touch away from this one.
        auto still = held.find(event.finger);
        if (still != held.end() &&
            std::find(still->second.takers.begin(), still->second.takers.end(), node) == still->second.takers.end())
            continue;
        tell(node.get(), *touch, event.phase);
    }
}

Vec2 inView(Vec2 world) { return {world.x, viewSize().height - world.y}; }

}  // namespace

Vec2 Touch::locationInView() const { return inView(_location); }

void setInputEnabled(bool enabled) { inputEnabled = enabled; }
bool isInputEnabled() { return inputEnabled; }
void queueTouch(int finger, TouchPhase phase, Vec2 world, Node* target) {
    fed.push_back({finger, phase, world, target});
}

void dealTouches() {
    if (fed.empty()) return;
    for (Fed& event : std::exchange(fed, {})) {
        // Touches that were down when input was disabled are cancelled.
        if (!inputEnabled && event.phase != TouchPhase::Began) event.phase = TouchPhase::Cancelled;
        if (inputEnabled || event.phase != TouchPhase::Began) deal(event);
    }
}

void cancelTouches() {
    fed.clear();
    while (!held.empty()) {
        const auto& [finger, hold] = *held.begin();
        deal({finger, TouchPhase::Cancelled, hold.touch->location()});
    }
}

void claimTouch(Touch& touch, Node* claimer) {
    touch.setClaimer(claimer);
    auto hold = held.find(touch.id());
    if (hold == held.end()) return;
    auto& takers = hold->second.takers;
    auto lost =
        std::stable_partition(takers.begin(), takers.end(), [&](auto& node) { return !isBelow(node.get(), claimer); });
    std::vector<RefPtr<Node>> losers(lost, takers.end());
    takers.erase(lost, takers.end());
    for (auto& node : losers) tell(node.get(), touch, TouchPhase::Cancelled);
}

std::vector<Node*> nodesAt(Vec2 world) {
    std::vector<Node*> reached;
    for (auto& node : reachable(world)) {
        reached.push_back(node.get());
        if (swallows(node, world)) break;
    }
    return reached;
}

}  // namespace engine
