#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include <vector>

// Turns touches into gestures: single and double taps, swipes, and pinches. Derive from it and override the gestures
// you need. Positions are in view coordinates (y down), but distances have y up. A cancelled touch makes no gesture.
class GestureDetector {
public:
    virtual ~GestureDetector() = default;
    void initGestureDetector(engine::Node* target);  // `target` receives the touches
    bool getGestureEnabled() const { return _enabled; }
    void setGestureEnabled(bool enabled) { _enabled = enabled; }

protected:
    virtual float shortestSwipe() const { return 20; }  // a finger that goes less far taps
    // How long to wait for the second tap of a double tap. 0: there are no double taps.
    virtual float doubleTapInterval() const { return 0.27f; }
    virtual void onPinchBegan([[maybe_unused]] engine::Vec2 center) {}
    virtual void onPinchScaled([[maybe_unused]] engine::Vec2 center, [[maybe_unused]] float ratio) {}
    virtual void onPinchEnded() {}  // the last finger has lifted
    virtual void onFingerDown() {}  // a first finger, before its gesture is known
    virtual void onSwipeMoved([[maybe_unused]] engine::Vec2 delta) {}
    // A quick swipe glides on: it goes on telling onSwipeMoved() until it comes to rest or the next finger is down.
    virtual void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds);
    virtual void onOnceTapped([[maybe_unused]] engine::Vec2 place) {}
    virtual void onDoubleTapped([[maybe_unused]] engine::Vec2 place) {}
    void stopGliding();

private:
    void onTouchBegan(engine::Touch& touch);
    bool hasThumbAtRest() const;
    void onTouchMoved(engine::Touch& touch);
    void onTouchEnded(engine::Touch& touch);
    void onTouchCancelled(engine::Touch& touch);
    bool lift(engine::Touch& touch);
    void beginPinch();
    engine::Vec2 calcPinchCenterPosition() const;
    float calcPinchMagnitude(engine::Vec2 center) const;
    void beginSingle(engine::Touch& touch);
    void confirmTap();

    engine::Node* _target = nullptr;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::Vec2 _start, _lastDelta;
    float _pinchBeganMagnitude = 0;
    double _beganAt = -1, _unseen = 0;  // the finger may have come down so many seconds before it was noticed
    bool _enabled = true, _isMultiTouch = false, _isSwiping = false, _isDoubleTap = false, _isTapReady = false;
};
