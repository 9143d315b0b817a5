#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include <vector>

// Turns touches into gestures: single and double taps, swipes, and pinches. Derive from it and override the gestures
// you need. Positions are in view coordinates (y down), but movements (`delta`) have y up. A cancelled touch makes no
// gesture.
class GestureDetector {
public:
    virtual ~GestureDetector() = default;
    void initGestureDetector(engine::Node* target);  // `target` receives the touches
    bool getGestureEnabled() const { return _enabled; }
    void setGestureEnabled(bool enabled) { _enabled = enabled; }

protected:
    virtual float shortestSwipe() const { return 20; }  // a shorter movement counts as a tap
    // How long to wait for the second tap of a double tap. 0: there are no double taps.
    virtual float doubleTapInterval() const { return 0.27f; }
    virtual void onPinchBegan([[maybe_unused]] engine::Vec2 center) {}
    // `ratio`: the distance of the fingers, compared with that when the pinch began.
    virtual void onPinchScaled([[maybe_unused]] engine::Vec2 center, [[maybe_unused]] float ratio) {}
    virtual void onPinchEnded() {}  // the last finger has lifted
    virtual void onFingerDown() {}  // the first finger has come down; its gesture is not known yet
    virtual void onSwipeMoved([[maybe_unused]] engine::Vec2 delta) {}
    // After a quick swipe, the base version goes on calling onSwipeMoved() with ever smaller movements, until they fade
    // out or another finger comes down. `way`: from the first point to the last; `seconds`: how long that took.
    virtual void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds);
    virtual void onOnceTapped([[maybe_unused]] engine::Vec2 place) {}
    virtual void onDoubleTapped([[maybe_unused]] engine::Vec2 place) {}
    void stopGliding();

private:
    void onTouchBegan(engine::Touch& touch);
    bool isOnlyThumbAtRest() const;
    void onTouchMoved(engine::Touch& touch);
    void onTouchEnded(engine::Touch& touch);
    void onTouchCancelled(engine::Touch& touch);
    bool removeTouch(engine::Touch& touch);
    void beginPinch();
    engine::Vec2 calcPinchCenterPosition() const;
    float calcPinchMagnitude(engine::Vec2 center) const;
    void beginTapOrSwipe(engine::Touch& touch);
    void confirmTap();

    engine::Node* _target = nullptr;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::Vec2 _start, _lastDelta;
    float _pinchBeganMagnitude = 0;
    double _beganAt = -1;     // when the first finger was noticed; -1: never, or the touch was cancelled
    double _noticeDelay = 0;  // it may have come down up to so many seconds earlier, since the last frame
    bool _enabled = true, _isMultiTouch = false, _isSwiping = false, _isDoubleTap = false, _isTapReady = false;
};
