#include "Module/UI/GestureDetector.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Frame.h"
#include "engine/draw/View.h"
#include <algorithm>
#include <cmath>

using namespace engine;

static const std::string secondTapTimer = "schedulerOneTapAction", glideTimer = "move_image_inertia";

// From now on, taps, swipes and pinches that begin on `target` are recognised.
void GestureDetector::initGestureDetector(Node* target) {
    _target = target;
    auto listener = std::make_unique<TouchListener>();
    listener->began = [this](Touch& touch) {
        if (_enabled) onTouchBegan(touch);
        return _enabled;  // if false, nothing more is reported of this touch
    };
    listener->moved = [this](Touch& touch) { onTouchMoved(touch); };
    listener->ended = [this](Touch& touch) { onTouchEnded(touch); };
    listener->cancelled = [this](Touch& touch) { onTouchCancelled(touch); };
    target->setTouchListener(std::move(listener));
}

void GestureDetector::onTouchBegan(Touch& touch) {
    // A thumb that holds the phone, and rests on the edge of the screen, is no part of a gesture. It is forgotten, so
    // the new finger counts as the first one.
    if (isThumbHoldingPhone()) _touches.clear();
    _touches.push_back(&touch);
    if (_touches.size() == 1) {
        beginTapOrSwipe(touch);
    } else {
        _isMultiTouch = true;
        beginPinch();
    }
}

// A thumb that rests on the edge of the screen must not begin a pinch with the next finger.
bool GestureDetector::isThumbHoldingPhone() const {
    constexpr float edgeWidth = 80;
    constexpr double shortestRest = 0.5;  // in seconds
    const bool isResting = PWUtils::TimeUtil::getSecondsSinceStartup() - _beganAt >= shortestRest;
    if (_touches.size() != 1 || !isResting) return false;
    const Vec2 start = _touches.front()->start(), place = _touches.front()->location();
    const bool hasMoved = start.distance(place) >= shortestSwipe();
    const bool isAtEdge = std::min(place.x, viewSize().width - place.x) < edgeWidth;
    return !hasMoved && isAtEdge;
}

void GestureDetector::onTouchMoved(Touch& touch) {
    const bool isPartOfGesture = std::find(_touches.begin(), _touches.end(), &touch) != _touches.end();
    if (!_enabled || !isPartOfGesture) return;
    const bool isPinch = _touches.size() > 1;
    if (isPinch)
        reportPinch();
    else
        reportSwipe(touch);
}

void GestureDetector::onTouchEnded(Touch& touch) {
    const bool wasLastFinger = removeLiftedTouch(touch);
    if (!wasLastFinger) return;
    const bool wasPinch = _isMultiTouch;
    _isMultiTouch = false;
    if (!_enabled) return;
    if (wasPinch) {
        onPinchEnded();
    } else if (_isSwiping) {
        onSwipeEnded(touch.locationInView() - _start, _lastDelta, estimateSwipeSeconds());
    } else if (!_isDoubleTap) {  // a double tap was reported when the finger came down
        _hasTapped = true;
        reportTapIfCertain();  // if a second tap can still follow, waitForSecondTap() reports this one later
    }
}

void GestureDetector::onTouchCancelled(Touch& touch) {
    const bool wasLastFinger = removeLiftedTouch(touch);
    if (!wasLastFinger) return;
    _isMultiTouch = false;
    _beganAt = -1;  // a cancelled touch cannot start a double tap
    unschedule(_target, secondTapTimer);
}

bool GestureDetector::removeLiftedTouch(Touch& touch) {
    const bool wasPartOfGesture = std::erase(_touches, &touch) > 0;
    if (_enabled && _touches.size() > 1) beginPinch();
    return wasPartOfGesture && _touches.empty();
}

// ---- Two fingers ----

void GestureDetector::beginPinch() {
    Vec2 center = calcPinchCenterPosition();
    _pinchBeganMagnitude = calcPinchMagnitude(center);
    onPinchBegan(center);
}

void GestureDetector::reportPinch() {
    const Vec2 center = calcPinchCenterPosition();
    const bool beganOnOnePoint = _pinchBeganMagnitude <= 0;
    const float ratio = beganOnOnePoint ? 1 : calcPinchMagnitude(center) / _pinchBeganMagnitude;
    onPinchScaled(center, ratio);
}

Vec2 GestureDetector::calcPinchCenterPosition() const {
    Vec2 sum;
    for (auto& touch : _touches) sum += touch->locationInView();
    return sum / static_cast<float>(_touches.size());
}

// The fingers' mean distance from `center`, in whole points.
float GestureDetector::calcPinchMagnitude(Vec2 center) const {
    float sum = 0;
    for (auto& touch : _touches) sum += std::trunc(touch->locationInView().distance(center));
    return std::trunc(sum / static_cast<float>(_touches.size()));
}

// ---- One finger ----

bool GestureDetector::isSecondTap(double now) const {
    const bool wasTouchedBefore = _beganAt >= 0;
    const bool wasSwipe = _isSwiping;  // _isSwiping still describes the previous touch
    return wasTouchedBefore && !wasSwipe && now - _beganAt < doubleTapInterval();
}

// Called when the first finger touches the screen. This may be the second tap of a double tap, which is reported at
// once. Any other touch may still become a tap or a swipe.
void GestureDetector::beginTapOrSwipe(Touch& touch) {
    const double now = PWUtils::TimeUtil::getSecondsSinceStartup();
    _isDoubleTap = isSecondTap(now);                  // first, as it needs to know whether the last touch was a swipe
    _hasTapped = _isSwiping = _isMultiTouch = false;  // forgets the last touch
    stopGliding();
    onFingerDown();
    if (_isDoubleTap) {
        unschedule(_target, secondTapTimer);  // else the first tap would be reported, too
        onDoubleTapped(touch.locationInView());
        return;  // _beganAt keeps the time of the first tap: else a third tap would make another double tap
    }
    _start = touch.locationInView();
    _beganAt = now;
    // Touches are read once a frame, so the finger may have come down so much earlier. Without this, a swipe within one
    // frame would seem to take no time.
    _noticeDelay = secondsSinceLastFrame();
    waitForSecondTap();  // a single tap is reported when no second one can follow any more
}

void GestureDetector::waitForSecondTap() {
    _canSecondTapFollow = true;
    scheduleOnce(_target, secondTapTimer, doubleTapInterval(), [this] {
        _canSecondTapFollow = false;
        reportTapIfCertain();
    });
}

// Called when the finger has lifted, and when no second tap can follow any more: either may come last.
void GestureDetector::reportTapIfCertain() {
    if (_hasTapped && !_canSecondTapFollow) onOnceTapped(_start);
}

// Until the finger has moved far enough, the touch may still become a tap.
void GestureDetector::reportSwipe(const Touch& touch) {
    const bool isNearStart = touch.locationInView().distance(_start) < shortestSwipe();
    if (!_isSwiping && isNearStart) return;
    _isSwiping = true;
    _lastDelta = touch.delta();
    onSwipeMoved(_lastDelta);
}

// At least as long as a frame: a swipe within one slow frame would seem to take no time.
double GestureDetector::estimateSwipeSeconds() const {
    const double secondsSinceNoticed = PWUtils::TimeUtil::getSecondsSinceStartup() - _beganAt;
    return std::max(secondsSinceNoticed, _noticeDelay);
}

// ---- Gliding ----

// After a quick swipe, the board or room glides on, so that the player can cross it with a few swipes.
void GestureDetector::onSwipeEnded(Vec2 way, Vec2 lastDelta, double seconds) {
    constexpr double minSeconds = 0.03;  // no finger swipes in less time
    constexpr float minLastDelta = 4, minSpeed = 800;
    const bool hasFingerStopped = lastDelta.length() < minLastDelta;
    if (seconds < minSeconds || hasFingerStopped) return;
    const Vec2 movement{way.x, -way.y};  // y grows downwards in `way`, and upwards in movements
    const Vec2 speed = movement / static_cast<float>(seconds);
    constexpr float glideSeconds = 0.25f;  // the content glides on as far as the finger would move in this time
    if (speed.length() >= minSpeed) glide(speed * glideSeconds);
}

// Moves the content on by `distance`, slower and slower, when the finger has left the screen.
void GestureDetector::glide(Vec2 distance) {
    auto moveOn = [this, distanceLeft = distance](float secondsPassed) mutable {
        constexpr float endOfGlide = 10;
        constexpr float partLeft = 0.9f;  // how much of the distance is left after each sixtieth of a second
        if (!_enabled || distanceLeft.length() < endOfGlide) {
            stopGliding();
            return;
        }
        const Vec2 before = distanceLeft;
        distanceLeft = before * std::pow(partLeft, secondsPassed * 60);
        onSwipeMoved(before - distanceLeft);
    };
    schedule(_target, glideTimer, moveOn);  // in each frame
}

void GestureDetector::stopGliding() { unschedule(_target, glideTimer); }
