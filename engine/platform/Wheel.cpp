#include "engine/platform/Wheel.h"
#include "engine/base/Frame.h"
#include "engine/scene/Touch.h"
#include "engine/ui/ScrollView.h"
#include <cmath>

namespace engine {

namespace {

constexpr int firstFinger = -2;  // an id that neither the mouse nor a touch screen uses

ScrollView* listAt(Vec2 place) {
    for (Node* node : nodesAt(place))
        for (; node; node = node->parent())
            if (auto* list = dynamic_cast<ScrollView*>(node)) return list;
    return nullptr;
}

// Whether both fingers would reach the same node, and it is no button or other widget.
bool canPinch(const std::vector<Vec2>& fingers) {
    std::vector<Node*> one = nodesAt(fingers[0]), other = nodesAt(fingers[1]);
    return !one.empty() && !other.empty() && one.front() == other.front() && one.front()->touchListener();
}

}  // namespace

void Wheel::turn(float notches, Vec2 at) {
    if (!_isTurning) putDown(notches, at);
    if (_isTurning) _left += notches;
}

void Wheel::putDown(float notches, Vec2 at) {
    _start = at;
    _turned = _left = 0;
    ScrollView* list = listAt(at);
    _isPinching = !list;
    if (_isPinching && !canPinch(fingers())) return;
    if (list) {
        constexpr float notch = 100, unnoticed = 20;  // a list follows a finger only after so many points
        _way = list->axis() == Axis::Vertical ? Vec2{0, -notch} : Vec2{notch, 0};
        _left = std::copysign(unnoticed / notch, notches);
    }
    _isTurning = true;
    int finger = firstFinger;
    for (Vec2 place : fingers()) queueTouch(finger++, TouchPhase::Began, place, list);
}

std::vector<Vec2> Wheel::fingers() const {
    if (!_isPinching) return {_start + _way * _turned};
    constexpr float apart = 100, growth = 0.15f;
    Vec2 aside{apart * std::exp(_turned * growth), 0};
    return {_start - aside, _start + aside};
}

void Wheel::move() {
    if (!_isTurning) return;
    constexpr float kept = 0.7f, least = 0.005f;  // of what is left, in a sixtieth of a second
    const float share = 1 - std::pow(kept, frameInterval() * 60);
    bool isAtRest = std::abs(_left) < least;
    float step = isAtRest ? _left : _left * share;
    _turned += step;
    _left -= step;
    int finger = firstFinger;
    // A finger that is cancelled taps nothing.
    for (Vec2 place : fingers()) queueTouch(finger++, isAtRest ? TouchPhase::Cancelled : TouchPhase::Moved, place);
    _isTurning = !isAtRest;
}

}  // namespace engine
