#include "Module/UI/GestureDetector.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Frame.h"
#include "engine/draw/View.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static const std::string oneTapAction = "schedulerOneTapAction", inertia = "move_image_inertia";

void GestureDetector::initGestureDetector(Node* target) {
    _target = target;
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch& touch) {
        if (_enabled) onTouchBegan(touch);
        return _enabled;
    };
    listener->moved = [this](Touch& touch) { onTouchMoved(touch); };
    listener->ended = [this](Touch& touch) { onTouchEnded(touch); };
    listener->cancelled = [this](Touch& touch) { onTouchCancelled(touch); };
    target->setTouchListener(std::move(listener));
}

void GestureDetector::onTouchBegan(Touch& touch) {
    if (hasThumbAtRest()) _touches.clear();
    _touches.push_back(&touch);
    if (_touches.size() == 1) return beginSingle(touch);
    _isMultiTouch = true;
    beginPinch();
}

// Whoever holds the phone may rest the ball of a thumb on its edge. That is no finger, once another one comes.
bool GestureDetector::hasThumbAtRest() const {
    constexpr float edge = 80;
    constexpr double rest = 0.5;
    if (_touches.size() != 1 || PWUtils::TimeUtil::getSecondsSinceStartup() - _beganAt < rest) return false;
    const Vec2 start = _touches.front()->start(), place = _touches.front()->location();
    const bool hasMoved = start.distance(place) >= shortestSwipe();
    return !hasMoved && std::min(place.x, viewSize().width - place.x) < edge;
}

void GestureDetector::onTouchMoved(Touch& touch) {
    const bool isFinger = std::find(_touches.begin(), _touches.end(), &touch) != _touches.end();
    if (!_enabled || !isFinger) return;
    if (_touches.size() > 1) {
        Vec2 center = calcPinchCenterPosition();
        // Fingers that came down on one point have no distance to compare with.
        return onPinchScaled(center, _pinchBeganMagnitude > 0 ? calcPinchMagnitude(center) / _pinchBeganMagnitude : 1);
    }
    if (!_isSwiping && touch.locationInView().distance(_start) < shortestSwipe()) return;
    _isSwiping = true;
    _lastDelta = touch.delta();
    onSwipeMoved(_lastDelta);
}

void GestureDetector::onTouchEnded(Touch& touch) {
    if (!lift(touch)) return;
    bool wasPinch = std::exchange(_isMultiTouch, false);
    if (!_enabled) return;
    if (wasPinch)
        onPinchEnded();
    else if (_isSwiping)
        onSwipeEnded(touch.locationInView() - _start, _lastDelta,
                     std::max(PWUtils::TimeUtil::getSecondsSinceStartup() - _beganAt, _unseen));
    else if (!_isDoubleTap)
        confirmTap();
}

void GestureDetector::onTouchCancelled(Touch& touch) {
    if (!lift(touch)) return;
    _isMultiTouch = false;
    _beganAt = -1;  // a cancelled touch cannot start a double tap
    unschedule(_target, oneTapAction);
}

// Forgets the touch. Returns whether it was the last finger of the gesture.
bool GestureDetector::lift(Touch& touch) {
    const bool wasFinger = std::erase(_touches, &touch) > 0;
    if (_enabled && _touches.size() > 1) beginPinch();
    return wasFinger && _touches.empty();
}

// ---- Two fingers ----

void GestureDetector::beginPinch() {
    Vec2 center = calcPinchCenterPosition();
    _pinchBeganMagnitude = calcPinchMagnitude(center);
    onPinchBegan(center);
}

Vec2 GestureDetector::calcPinchCenterPosition() const {
    Vec2 sum;
    for (auto& touch : _touches) sum += touch->locationInView();
    return sum / static_cast<float>(_touches.size());
}

// The mean distance of the fingers from `center`, in whole points.
float GestureDetector::calcPinchMagnitude(Vec2 center) const {
    float sum = 0;
    for (auto& touch : _touches) sum += std::trunc(touch->locationInView().distance(center));
    return std::trunc(sum / static_cast<float>(_touches.size()));
}

// ---- One finger ----

void GestureDetector::beginSingle(Touch& touch) {
    double now = PWUtils::TimeUtil::getSecondsSinceStartup();
    bool isSecondTap = !_isSwiping && _beganAt >= 0 && now - _beganAt < doubleTapInterval();
    _isDoubleTap = isSecondTap;
    _isTapReady = _isSwiping = _isMultiTouch = false;
    stopGliding();
    onFingerDown();
    if (isSecondTap) {
        unschedule(_target, oneTapAction);
        return onDoubleTapped(touch.locationInView());
    }
    _start = touch.locationInView();
    _beganAt = now;
    _unseen = secondsSinceLastFrame();
    scheduleOnce(_target, oneTapAction, doubleTapInterval(), [this] { confirmTap(); });
}

// Called twice, when the finger lifts and when the time for a second tap runs out. The later call reports the single
// tap.
void GestureDetector::confirmTap() {
    if (!std::exchange(_isTapReady, true) || _isSwiping) return;
    onOnceTapped(_start);
}

// ---- Gliding ----

void GestureDetector::onSwipeEnded(Vec2 way, Vec2 lastDelta, double seconds) {
    constexpr float slowest = 800, shortest = 4;
    constexpr double quickest = 0.03;      // no finger swipes in less time
    constexpr float glideSeconds = 0.25f;  // without slowing down it would go as far in this time
    const Vec2 speed = Vec2{way.x, -way.y} / static_cast<float>(seconds);
    if (seconds < quickest || lastDelta.length() < shortest || speed.length() < slowest) return;
    schedule(_target, inertia, [this, left = speed * glideSeconds](float passed) mutable {
        constexpr float kept = 0.9f, atRest = 10;  // in a sixtieth of a second it goes a tenth of what is left
        if (!_enabled || left.length() < atRest) return stopGliding();
        const Vec2 before = std::exchange(left, left * std::pow(kept, passed * 60));
        onSwipeMoved(before - left);
    });
}

void GestureDetector::stopGliding() { unschedule(_target, inertia); }
