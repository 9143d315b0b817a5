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
#include <ranges>

namespace engine {

namespace {

struct TouchEvent {
    int finger;
    TouchPhase phase;
    Vec2 world;
    RefPtr<Node> target = nullptr;
};

struct ActiveTouch {
    RefPtr<Touch> touch;
    std::vector<RefPtr<Node>> followers;  // notified when the finger moves or lifts; front to back
};

std::vector<TouchEvent> queue;
std::map<int, ActiveTouch> activeTouches;  // by finger
bool inputEnabled = true;

// ---- Which nodes a touch reaches ----

Widget* widgetAt(Node* node, Vec2 world) {
    auto* widget = dynamic_cast<Widget*>(node);
    const bool isTouchable = widget && widget->isEnabled() && widget->isTouchEnabled() && widget->contains(world);
    return isTouchable ? widget : nullptr;
}

bool isReachedAt(Node* node, Vec2 world) {
    return !node->isFadedOut() && (node->touchListener() || widgetAt(node, world));
}

bool isSwallowingWidget(Node* node, Vec2 world) {
    const Widget* widget = widgetAt(node, world);
    return widget && widget->isSwallowingTouches();
}

bool swallows(Node* node, Vec2 world) {
    const TouchListener* listener = node->touchListener();
    return isSwallowingWidget(node, world) || (listener && listener->swallows);
}

bool isBelow(const Node* node, const Node* ancestor) {
    const Node* parent = node->parent();
    return parent && (parent == ancestor || isBelow(parent, ancestor));
}

bool isListAround(const Node* node, const Node* other) {
    return dynamic_cast<const ScrollView*>(node) && isBelow(other, node);
}

bool ignoresTouches(const Node* node) { return node && (node->isIgnoringTouches() || ignoresTouches(node->parent())); }

// Finds the nodes under a finger that react to touches, such as buttons. Adds them to `reached` from front to back.
void collectReached(Node* node, Vec2 world, std::vector<Node*>& reached) {
    // A node that has faded out hides its children only if they take on its opacity.
    const bool isHidden = !node->isVisible() || (node->isFadedOut() && node->isCascading());
    if (isHidden) return;
    const bool areChildrenVisible = !node->hides(world);  // a list hides what lies outside of its area
    auto collectChildren = [&](bool inFront) {
        for (auto& child : node->children() | std::views::reverse) {  // the last child is drawn in front
            const bool isInFront = child->z() >= 0;
            if (isInFront == inFront) collectReached(child, world, reached);
        }
    };
    if (areChildrenVisible) collectChildren(/*inFront=*/true);
    if (isReachedAt(node, world)) reached.push_back(node);
    if (areChildrenVisible) collectChildren(/*inFront=*/false);  // a child with a negative z is behind its parent
}

// All nodes that the touch would reach if none swallowed it, from front to back.
std::vector<RefPtr<Node>> reachedAt(Vec2 world) {
    std::vector<Node*> reached;
    Scene* scene = runningScene();
    const bool isInTransition = dynamic_cast<TransitionScene*>(scene);
    if (scene && !isInTransition) collectReached(scene, world, reached);
    return {reached.begin(), reached.end()};
}

bool isUncovered(const Widget* widget, Vec2 world) {
    for (auto& node : reachedAt(world)) {
        if (node == widget) return true;
        if (isSwallowingWidget(node, world)) return false;
    }
    return false;  // the widget gets no touches at all, for example because it is hidden or disabled
}

// When the finger lifts, a popup may have covered the widget.
bool isTapped(const Widget* widget, Vec2 world) {
    // A finger that lifts a little beside the widget still taps it.
    return widget->canBeTappedAt(world) && isUncovered(widget, widget->nearestPointInside(world));
}

// ---- Series of taps ----

struct TapSeries : Ref {
    Vec2 lastTap;
    unsigned firstFrame = 0;
};
TapSeries& series = *new TapSeries;
const std::string justLifted = "just_lifted";  // a timer that runs for a moment after the last tap

// A tap soon after the last one, and near it, continues its series. Returns the frame in which the series began.
unsigned addTap(Vec2 point) {
    constexpr float maxDistance = 50;  // 5 mm on a phone
    const bool continuesSeries = isScheduled(&series, justLifted) && point.distance(series.lastTap) <= maxDistance;
    if (!continuesSeries) series.firstFrame = frameNumber();
    series.lastTap = point;
    return series.firstFrame;
}

void keepTapSeriesOpen() {
    constexpr float maxPause = 0.6f;  // in seconds

    // The timer calls no function: addTap() only checks whether it still runs.
    scheduleOnce(&series, justLifted, maxPause, /*function=*/{});
}

// ---- Delivery ----

void notifyWidget(Widget& widget, Touch& touch, TouchPhase phase) {
    // A widget that was disabled during the touch is still notified of its end: otherwise, it would stay pressed.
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

// A follower is a node that has accepted the touch when it began.
void notifyFollower(Node* node, Touch& touch, TouchPhase phase) {
    if (!node->isRunning()) return;
    if (ignoresTouches(node)) {  // for example, since its popup has begun to close
        if (phase == TouchPhase::Moved) return;
        phase = TouchPhase::Cancelled;  // not dropped, since a button, for example, would stay pressed
    }
    if (auto* widget = dynamic_cast<Widget*>(node)) notifyWidget(*widget, touch, phase);
    if (const TouchListener* listener = node->touchListener()) notifyListener(*listener, touch, phase);
}

struct Reaction {
    bool follows = false;  // is notified when the finger moves or lifts
    bool swallows = false;
};

// Tells a node that a finger has come down on it. The node may be a widget, such as a button, or have a listener, or
// both. If either accepts the touch, the node is also told when the finger moves or lifts (`follows`). If either
// swallows it, the nodes behind are not told of it.
Reaction beginTouchOn(Node* node, Touch& touch) {
    // For example, a popup that is closing does not react, but still keeps touches from the nodes behind it.
    if (ignoresTouches(node)) return {.follows = false, .swallows = swallows(node, touch.location())};
    Reaction reaction;
    if (Widget* widget = widgetAt(node, touch.location())) {
        reaction = {.follows = true, .swallows = widget->isSwallowingTouches()};
        widget->handleTouch(touch, TouchPhase::Began);
    }
    if (const TouchListener* listener = node->touchListener()) {
        const bool listenerSwallows = listener->swallows;
        const auto began = listener->began;  // a copy, since the call may replace the listener
        const bool isAccepted = began && began(touch);
        if (isAccepted) reaction.follows = true;
        if (isAccepted && listenerSwallows) reaction.swallows = true;
    }
    return reaction;
}

// Called when a finger has lifted, or its touch is cancelled, as when the player leaves the app. Tells the touch's
// followers: the nodes that have accepted it, such as a pressed button.
void endTouch(const TouchEvent& event) {
    const ActiveTouch ended = activeTouches[event.finger];
    // First, since a follower may call claimTouch() when it is told. If the touch were still active, that would cancel
    // it for other followers, which would then be told of its end twice.
    activeTouches.erase(event.finger);
    ended.touch->moveTo(event.world);
    ended.touch->end();
    keepTapSeriesOpen();  // for a moment, another tap nearby counts as part of the same series
    for (auto& node : ended.followers) notifyFollower(node.get(), *ended.touch, event.phase);
}

// `swallower` is the node in front that has swallowed the touch, or null. A list around it still gets the touch, so
// that the finger can drag the list.
bool getsNewTouch(const Node* node, const TouchEvent& event, const Node* swallower) {
    const bool isForOtherNode = event.target && event.target != node;
    if (isForOtherNode) return false;
    if (!node->isRunning()) return false;  // the handler of a node in front has removed it
    return !swallower || isListAround(node, swallower);
}

// A finger has come down: tells the nodes under it, from front to back, until one swallows the touch, as a button does.
// Behind that one, only the lists around it are told, so that the finger can still scroll them.
void beginTouch(const TouchEvent& event) {
    const bool hasMissedLifting = activeTouches.contains(event.finger);
    if (hasMissedLifting) endTouch({event.finger, TouchPhase::Cancelled, event.world});
    TextField::finishEditingIfTouchedElsewhere(event.world);

    // When the player began to tap here in quick succession. If a popup has opened since then, its buttons may ignore
    // the touch: it was meant for what was there before.
    const unsigned firstTapFrame = addTap(event.world);
    RefPtr<Touch> touch = make<Touch>(event.finger, event.world, firstTapFrame);
    activeTouches[event.finger].touch = touch;
    RefPtr<Node> swallower;
    for (auto& node : reachedAt(event.world)) {
        // Behind the node that has swallowed the touch, only the lists around that node still get it.
        if (!getsNewTouch(node, event, swallower)) continue;
        const Reaction reaction = beginTouchOn(node.get(), *touch);
        if (reaction.follows) activeTouches[event.finger].followers.push_back(node);
        if (reaction.swallows && !swallower) swallower = node;
    }
}

bool isFollowing(const RefPtr<Node>& node, int finger) {
    auto active = activeTouches.find(finger);
    return active != activeTouches.end() && std::ranges::count(active->second.followers, node) > 0;
}

// A finger has moved: tells the touch's followers, which are the nodes that have accepted it, such as a list.
void moveTouch(const TouchEvent& event) {
    const auto [touch, followers] = activeTouches[event.finger];  // copies, since claimTouch() removes followers
    touch->moveTo(event.world);
    for (auto& node : followers) {
        // Another node may just have claimed the touch for itself: when a finger begins to drag a list, the button
        // under it no longer follows.
        if (isFollowing(node, event.finger)) notifyFollower(node.get(), *touch, TouchPhase::Moved);
    }
}

void deliver(const TouchEvent& event) {
    if (event.phase == TouchPhase::Began) {
        beginTouch(event);
        return;
    }
    // The touch was cancelled, or began while input was disabled.
    const bool isIgnored = !activeTouches.contains(event.finger);
    if (isIgnored) return;
    if (event.phase == TouchPhase::Moved)
        moveTouch(event);
    else
        endTouch(event);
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
    // Empties the queue first: touches that arrive meanwhile wait for the next frame.
    for (TouchEvent& event : std::exchange(queue, {})) {
        if (!inputEnabled) {
            if (event.phase == TouchPhase::Began) continue;
            event.phase = TouchPhase::Cancelled;  // a button that is held down comes up without being tapped
        }
        deliver(event);
    }
}

void cancelTouches() {
    queue.clear();
    while (!activeTouches.empty()) {
        const auto& [finger, active] = *activeTouches.begin();
        endTouch({finger, TouchPhase::Cancelled, active.touch->location()});
    }
}

// The nodes in `claimer` lose the touch: when a finger begins to drag a list, it must not tap the button under it.
void claimTouch(Touch& touch, Node* claimer) {
    touch.setClaimer(claimer);
    auto active = activeTouches.find(touch.id());
    if (active == activeTouches.end()) return;
    auto& followers = active->second.followers;  // the nodes that have accepted the touch
    auto isInClaimer = [claimer](const RefPtr<Node>& node) { return isBelow(node.get(), claimer); };
    std::vector<RefPtr<Node>> losers;
    std::ranges::copy_if(followers, std::back_inserter(losers), isInClaimer);
    std::erase_if(followers, isInClaimer);
    for (auto& node : losers) notifyFollower(node.get(), touch, TouchPhase::Cancelled);
}

std::vector<Node*> nodesAt(Vec2 world) {
    std::vector<Node*> nodes;
    for (auto& node : reachedAt(world)) {
        nodes.push_back(node.get());
        if (swallows(node, world)) break;  // the nodes behind this one would not get the touch
    }
    return nodes;
}

}  // namespace engine
