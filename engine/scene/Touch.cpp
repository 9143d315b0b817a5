#include "engine/scene/Touch.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/draw/View.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextField.h"
#include <algorithm>
#include <iterator>
#include <map>

namespace engine {

namespace {

struct TouchEvent {
    int finger;
    TouchPhase phase;
    Vec2 world;
    RefPtr<Node> target = nullptr;  // the only node that may get the touch; null: any
};

// A finger on the screen, and the nodes that follow it.
struct ActiveTouch {
    RefPtr<Touch> touch;
    std::vector<RefPtr<Node>> followers;  // front to back
};

std::vector<TouchEvent> queue;
std::map<int, ActiveTouch> activeTouches;  // by finger
bool inputEnabled = true;

// ---- Which nodes a touch reaches ----

// The node as a widget that reacts to a touch at that point; null when it is none.
Widget* widgetAt(Node* node, Vec2 world) {
    auto* widget = dynamic_cast<Widget*>(node);
    const bool isTouchable = widget && widget->isEnabled() && widget->isTouchEnabled() && widget->contains(world);
    return isTouchable ? widget : nullptr;
}

bool isReachedAt(Node* node, Vec2 world) {
    return !node->isFadedOut() && (node->touchListener() || widgetAt(node, world));
}

bool swallows(Node* node, Vec2 world) {
    const Widget* widget = widgetAt(node, world);
    const TouchListener* listener = node->touchListener();
    return (widget && widget->isSwallowingTouches()) || (listener && listener->swallows);
}

bool isBelow(const Node* node, const Node* ancestor) {
    const Node* parent = node->parent();
    return parent && (parent == ancestor || isBelow(parent, ancestor));
}

bool isListAround(const Node* node, const Node* other) {
    return dynamic_cast<const ScrollView*>(node) && isBelow(other, node);
}

bool ignoresTouches(const Node* node) { return node && (node->isIgnoringTouches() || ignoresTouches(node->parent())); }

// Adds the nodes of the subtree that a touch at that point reaches, front to back.
void collectReached(Node* node, Vec2 world, std::vector<Node*>& reached) {
    const bool isHidden = !node->isVisible() || (node->isFadedOut() && node->isCascading());
    if (isHidden) return;
    const bool hidesChildren = node->hides(world);
    auto& children = node->children();
    auto child = children.rbegin();
    if (!hidesChildren)
        for (; child != children.rend() && (*child)->z() >= 0; ++child) collectReached(child->get(), world, reached);
    if (isReachedAt(node, world)) reached.push_back(node);
    if (!hidesChildren)  // those with a negative z lie behind the node itself
        for (; child != children.rend(); ++child) collectReached(child->get(), world, reached);
}

// All nodes that a touch at that point reaches if none swallows it, front to back.
std::vector<RefPtr<Node>> reachedAt(Vec2 world) {
    std::vector<Node*> reached;
    Scene* scene = runningScene();
    if (scene && !dynamic_cast<TransitionScene*>(scene)) collectReached(scene, world, reached);
    return {reached.begin(), reached.end()};
}

// Whether a finger that lifts there taps the widget: a popup may have opened over it since the finger came down.
bool isTapped(Widget* widget, Vec2 world) {
    if (!widget->isTappedAt(world)) return false;
    const Vec2 nearestInside = widget->nearestPointInside(world);
    for (auto& node : reachedAt(nearestInside)) {
        if (node == widget) return true;
        const Widget* cover = widgetAt(node, nearestInside);
        if (cover && cover->isSwallowingTouches()) return false;
    }
    return false;
}

// ---- Series of taps ----

// The present series of taps. It ends when the finger taps elsewhere, or stays off the screen for a moment.
struct Taps : Ref {
    Vec2 last;
    unsigned firstFrame = 0;  // in which the first of them began
};
Taps& taps = *new Taps;
const std::string justLifted = "just_lifted";  // a timer that runs for that moment

// Adds a tap to the series, or begins a new one. Returns the frame in which the series began.
unsigned addTap(Vec2 place) {
    constexpr float maxDistance = 50;  // 5 mm on a phone
    const bool continuesSeries = isScheduled(&taps, justLifted) && place.distance(taps.last) <= maxDistance;
    if (!continuesSeries) taps.firstFrame = frameNumber();
    taps.last = place;
    return taps.firstFrame;
}

void endTouch(Touch& touch) {
    constexpr float moment = 0.6f;
    touch.end();
    scheduleOnce(&taps, justLifted, moment, {});
}

// ---- Delivery ----

void notifyWidget(Widget& widget, Touch& touch, TouchPhase phase) {
    // A widget that was disabled during the touch still gets its end, so that it does not stay pressed.
    if (phase == TouchPhase::Moved && !widget.isTouchEnabled()) return;
    const bool liftedOutside = phase == TouchPhase::Ended && !isTapped(&widget, touch.location());
    widget.handleTouch(touch, liftedOutside ? TouchPhase::Cancelled : phase);
}

void notifyListener(const TouchListener& listener, Touch& touch, TouchPhase phase) {
    switch (phase) {
    case TouchPhase::Moved: notify(listener.moved, touch); break;
    case TouchPhase::Ended: notify(listener.ended, touch); break;
    default: notify(listener.cancelled, touch);
    }
}

// For all phases but the first, which is offered by beginTouch().
void notifyFollower(Node* node, Touch& touch, TouchPhase phase) {
    if (!node->isRunning()) return;
    if (ignoresTouches(node)) {
        if (phase == TouchPhase::Moved) return;
        phase = TouchPhase::Cancelled;
    }
    if (auto* widget = dynamic_cast<Widget*>(node)) notifyWidget(*widget, touch, phase);
    if (const TouchListener* listener = node->touchListener()) notifyListener(*listener, touch, phase);
}

struct Reaction {
    bool follows = false;   // the node wants the rest of the touch
    bool swallows = false;  // the nodes behind do not get it
};

Reaction offerTouch(Node* node, Touch& touch) {
    if (ignoresTouches(node)) return {.follows = false, .swallows = swallows(node, touch.location())};
    Reaction reaction;
    if (Widget* widget = widgetAt(node, touch.location())) {
        reaction = {.follows = true, .swallows = widget->isSwallowingTouches()};
        widget->handleTouch(touch, TouchPhase::Began);
    }
    if (const TouchListener* listener = node->touchListener()) {
        const bool listenerSwallows = listener->swallows;
        const auto began = listener->began;  // a copy, since the call may replace the listener
        if (began && began(touch)) reaction = {.follows = true, .swallows = reaction.swallows || listenerSwallows};
    }
    return reaction;
}

void deliver(const TouchEvent& event);

void beginTouch(const TouchEvent& event) {
    const bool isLastTouchOpen = activeTouches.contains(event.finger);  // the system has not reported its end
    if (isLastTouchOpen) deliver({event.finger, TouchPhase::Cancelled, event.world});
    TextField::noticeTouch(event.world);
    RefPtr<Touch> touch = make<Touch>(event.finger, event.world, addTap(event.world));
    activeTouches[event.finger].touch = touch;
    RefPtr<Node> swallower;  // the nodes behind it get no touch, except the lists around it: they can still scroll
    for (auto& node : reachedAt(event.world)) {
        if (event.target && event.target != node) continue;
        if (!node->isRunning()) continue;  // removed by the handler of a node in front
        if (swallower && !isListAround(node.get(), swallower.get())) continue;
        const Reaction reaction = offerTouch(node.get(), *touch);
        if (reaction.follows) activeTouches[event.finger].followers.push_back(node);
        if (reaction.swallows && !swallower) swallower = node;
    }
}

// Whether another node has claimed the touch since it was delivered to the nodes in front.
bool hasLostTouch(const RefPtr<Node>& node, int finger) {
    auto active = activeTouches.find(finger);
    if (active == activeTouches.end()) return false;
    const auto& followers = active->second.followers;
    return std::ranges::find(followers, node) == followers.end();
}

void deliver(const TouchEvent& event) {
    if (event.phase == TouchPhase::Began) {
        beginTouch(event);
        return;
    }
    auto active = activeTouches.find(event.finger);
    if (active == activeTouches.end()) return;       // it was cancelled
    const auto [touch, followers] = active->second;  // copies, since the followers may change the touch's entry
    touch->moveTo(event.world);
    const bool isOver = event.phase != TouchPhase::Moved;
    if (isOver) {
        endTouch(*touch);
        activeTouches.erase(active);
    }
    for (auto& node : followers)
        if (!hasLostTouch(node, event.finger)) notifyFollower(node.get(), *touch, event.phase);
}

}  // namespace

Vec2 Touch::locationInView() const { return {_location.x, viewSize().height - _location.y}; }

void setInputEnabled(bool enabled) { inputEnabled = enabled; }
bool isInputEnabled() { return inputEnabled; }
void feedTouch(int finger, TouchPhase phase, Vec2 world, Node* target) {
    queue.push_back({finger, phase, world, target});
}

void deliverTouches() {
    if (queue.empty()) return;
    for (TouchEvent& event : std::exchange(queue, {})) {
        // While input is disabled, no touch begins, and those that were down before are cancelled.
        if (!inputEnabled && event.phase == TouchPhase::Began) continue;
        if (!inputEnabled) event.phase = TouchPhase::Cancelled;
        deliver(event);
    }
}

void cancelTouches() {
    queue.clear();
    while (!activeTouches.empty()) {
        const auto& [finger, active] = *activeTouches.begin();
        deliver({finger, TouchPhase::Cancelled, active.touch->location()});
    }
}

void claimTouch(Touch& touch, Node* claimer) {
    touch.setClaimer(claimer);
    auto active = activeTouches.find(touch.id());
    if (active == activeTouches.end()) return;
    auto& followers = active->second.followers;
    auto isLoser = [claimer](const RefPtr<Node>& node) { return isBelow(node.get(), claimer); };
    std::vector<RefPtr<Node>> losers;
    std::ranges::copy_if(followers, std::back_inserter(losers), isLoser);
    std::erase_if(followers, isLoser);
    for (auto& node : losers) notifyFollower(node.get(), touch, TouchPhase::Cancelled);
}

std::vector<Node*> nodesAt(Vec2 world) {
    std::vector<Node*> nodes;
    for (auto& node : reachedAt(world)) {
        nodes.push_back(node.get());
        if (swallows(node, world)) break;
    }
    return nodes;
}

}  // namespace engine
