#include "engine/platform/Wheel.h"
#include "engine/base/Frame.h"
#include "engine/scene/Touch.h"
#include "engine/ui/ScrollView.h"
#include <cmath>

namespace engine {

namespace {

constexpr int firstFinger = -2;  // the ids -2 and -1 are used by no mouse or touch screen

ScrollView* listAt(Vec2 place) {
    for (Node* node : nodesAt(place))
        for (; node; node = node->parent())
            if (auto* list = dynamic_cast<ScrollView*>(node)) return list;
    return nullptr;
}

void feedFingers(TouchPhase phase, const std::vector<Vec2>& places) {
    int finger = firstFinger;
    for (Vec2 place : places) {
        feedTouch(finger, phase, place);
        ++finger;
    }
}

bool canPinch(Vec2 firstPlace, Vec2 secondPlace) {
    const std::vector<Node*> first = nodesAt(firstPlace), second = nodesAt(secondPlace);
    if (first.empty() || second.empty()) return false;
    return first.front() == second.front() && first.front()->touchListener();
}

}  // namespace

// The mouse wheel acts like a finger that drags the list under the mouse or, elsewhere, like two fingers that pinch.
// This puts them down when the wheel begins to turn. moveSimulatedFingers() then moves them a bit in each frame, until
// they have gone as far as the wheel has turned.
void Wheel::onTurned(float notches, Vec2 mouse) {
    if (!_isTurning) {
        _start = mouse;
        _movedNotches = _remainingNotches = 0;
        if (ScrollView* list = listAt(mouse))
            beginDrag(list, /*isUpwards=*/notches >= 0);
        else
            beginPinch();
    }
    _remainingNotches += notches;  // how far the fingers still have to move; each step goes over to _movedNotches
}

// Called when the wheel begins to turn over a list. A simulated finger touches the list, and then drags it by 100
// points for each notch of the wheel.
void Wheel::beginDrag(ScrollView* list, bool isUpwards) {
    constexpr float pointsPerNotch = 100, ignoredPoints = 20;
    // For a notch upwards, the finger moves down or, in a horizontal list, to the right: so the list shows what is
    // nearer to its start. A notch downwards counts as -1, and moves the finger the other way.
    _dragPerNotch = list->axis() == Axis::Vertical ? Vec2{0, -pointsPerNotch} : Vec2{pointsPerNotch, 0};
    // A list ignores the first 20 points of a drag. So the finger has to move 20 points farther, as if the wheel had
    // turned by another 0.2 notches in its direction.
    constexpr float ignoredNotches = ignoredPoints / pointsPerNotch;
    _remainingNotches = isUpwards ? ignoredNotches : -ignoredNotches;  // onTurned() adds those of the wheel
    _isPinching = false;
    _isTurning = true;
    feedTouch(firstFinger, TouchPhase::Began, _start, list);  // only the list gets the touch, not a button in it
}

void Wheel::beginPinch() {
    _isPinching = true;
    const std::vector<Vec2> places = placesAfter(/*notches=*/0);
    if (!canPinch(places[0], places[1])) return;
    _isTurning = true;
    feedFingers(TouchPhase::Began, places);
}

// Where the simulated fingers are: one drags a list, or two pinch, to the left and right of the mouse.
std::vector<Vec2> Wheel::placesAfter(float notches) const {
    if (!_isPinching) return {_start + _dragPerNotch * notches};
    constexpr float startDistance = 100, growthPerNotch = 0.15f;
    const Vec2 fromMouse{startDistance * std::exp(notches * growthPerNotch), 0};
    return {_start - fromMouse, _start + fromMouse};
}

// The mouse wheel acts like a finger that drags a list, or like two that pinch. The wheel turns in jerks, but the
// fingers follow it smoothly, a bit at a time. _movedNotches is how far they have come since the wheel began to turn,
// and _remainingNotches is how far they still have to go.
void Wheel::moveSimulatedFingers() {
    if (!_isTurning) return;
    constexpr float minNotches = 0.005f;
    const bool isAtEnd = std::abs(_remainingNotches) < minNotches;
    if (isAtEnd) {
        // The last step is too small to be seen. The touch is cancelled, since lifting the fingers could tap a button.
        feedFingers(TouchPhase::Cancelled, placesAfter(_movedNotches + _remainingNotches));
        _isTurning = false;
        return;
    }
    // In each sixtieth of a second, the fingers go 0.3 of the way that is left.
    const float remainingShare = std::pow(0.7f, frameInterval() * 60);
    const float step = _remainingNotches * (1 - remainingShare);
    _movedNotches += step;  // placesAfter() turns this into the fingers' places
    _remainingNotches -= step;
    feedFingers(TouchPhase::Moved, placesAfter(_movedNotches));
}

}  // namespace engine
