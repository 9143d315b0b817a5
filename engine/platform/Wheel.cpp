#include "engine/platform/Wheel.h"
#include "engine/base/Frame.h"
#include "engine/scene/Touch.h"
#include "engine/ui/ScrollView.h"
#include <cmath>

namespace engine {

namespace {

constexpr int firstFinger = -2;  // neither the mouse nor a touch screen uses this id and the next one

// Returns the innermost list at this point, or null.
ScrollView* listAt(Vec2 place) {
    for (Node* node : nodesAt(place))
        for (; node; node = node->parent())
            if (auto* list = dynamic_cast<ScrollView*>(node)) return list;
    return nullptr;
}

// Whether both fingers would reach the same node, and that node has a touch listener. Other nodes cannot be zoomed.
bool canPinch(const std::vector<Vec2>& fingers) {
    const std::vector<Node*> first = nodesAt(fingers[0]), second = nodesAt(fingers[1]);
    if (first.empty() || second.empty()) return false;
    return first.front() == second.front() && first.front()->touchListener();
}

}  // namespace

void Wheel::onTurned(float notches, Vec2 mouse) {
    if (!_isTurning) putFingersDown(notches, mouse);
    if (_isTurning) _remainingNotches += notches;
}

// Called when the wheel begins to turn. Imitates one finger that drags the list under the mouse or, if there is no
// list, two fingers that pinch.
void Wheel::putFingersDown(float notches, Vec2 mouse) {
    _start = mouse;
    _movedNotches = _remainingNotches = 0;
    ScrollView* list = listAt(mouse);
    _isPinching = !list;
    if (_isPinching && !canPinch(fingers())) return;  // nothing here can be zoomed
    if (list) {
        constexpr float pointsPerNotch = 100;
        // One notch upwards shows what is nearer to the list's start: for that, the finger moves down or to the right.
        _dragPerNotch = list->axis() == Axis::Vertical ? Vec2{0, -pointsPerNotch} : Vec2{pointsPerNotch, 0};
        // A list only follows the finger after the first 20 points, so the finger has to move that much farther.
        constexpr float ignoredPoints = 20;
        _remainingNotches = std::copysign(ignoredPoints / pointsPerNotch, notches);
    }
    _isTurning = true;
    int finger = firstFinger;
    for (Vec2 place : fingers()) {
        feedTouch(finger, TouchPhase::Began, place, list);  // if there is a list, only the list gets the touch
        ++finger;
    }
}

// Returns where the fingers are at present: one finger on a list, or two fingers to the left and right of the mouse.
std::vector<Vec2> Wheel::fingers() const {
    if (!_isPinching) return {_start + _dragPerNotch * _movedNotches};
    constexpr float startDistance = 100, growthPerNotch = 0.15f;
    const Vec2 fromMouse{startDistance * std::exp(_movedNotches * growthPerNotch), 0};
    return {_start - fromMouse, _start + fromMouse};
}

// Called in each frame. After the wheel has turned, moves the fingers on until they have caught up with it.
void Wheel::moveFingers() {
    if (!_isTurning) return;
    // The wheel turns in jerks. The fingers that this class imitates follow it smoothly: after each sixtieth of a
    // second, 0.7 of their way remains.
    constexpr float remainingShare = 0.7f, minNotches = 0.005f;
    const float movedShare = 1 - std::pow(remainingShare, frameInterval() * 60);
    const bool isAtRest = std::abs(_remainingNotches) < minNotches;
    const float step = isAtRest ? _remainingNotches : _remainingNotches * movedShare;
    _movedNotches += step;
    _remainingNotches -= step;
    // At the end, the touches are cancelled, since lifting the fingers could tap a button.
    const TouchPhase phase = isAtRest ? TouchPhase::Cancelled : TouchPhase::Moved;
    int finger = firstFinger;
    for (Vec2 place : fingers()) {
        feedTouch(finger, phase, place);
        ++finger;
    }
    _isTurning = !isAtRest;
}

}  // namespace engine
