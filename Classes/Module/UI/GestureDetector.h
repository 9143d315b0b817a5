#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include <vector>

// Recognises taps, double taps, swipes and pinches, and calls the functions that a subclass overrides. In positions, y
// grows downwards; in movements (`delta`), upwards. A touch that the system cancels is no gesture.
class GestureDetector {
public:
    virtual ~GestureDetector() = default;
    void initGestureDetector(engine::Node* target);
    bool getGestureEnabled() const { return _enabled; }
    void setGestureEnabled(bool enabled) { _enabled = enabled; }

protected:
    virtual float shortestSwipe() const { return 20; }
    virtual float doubleTapInterval() const { return 0.27f; }  // in seconds; 0: there are no double taps
    virtual void onPinchBegan([[maybe_unused]] engine::Vec2 center) {}
    // `ratio`: the distance between the two fingers, divided by their distance when the pinch began.
    virtual void onPinchScaled([[maybe_unused]] engine::Vec2 center, [[maybe_unused]] float ratio) {}
    virtual void onPinchEnded() {}  // when the last finger has left the screen
    virtual void onFingerDown() {}  // when the first finger touches the screen, before its gesture is known
    virtual void onSwipeMoved([[maybe_unused]] engine::Vec2 delta) {}
    // `lastDelta`: the last step of the way. Unless overridden, may go on calling onSwipeMoved() for a while.
    virtual void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds);
    virtual void onOnceTapped([[maybe_unused]] engine::Vec2 place) {}
    virtual void onDoubleTapped([[maybe_unused]] engine::Vec2 place) {}
    void stopGliding();

private:
    void onTouchBegan(engine::Touch& touch);
    bool isThumbHoldingPhone() const;
    void onTouchMoved(engine::Touch& touch);
    void onTouchEnded(engine::Touch& touch);
    void onTouchCancelled(engine::Touch& touch);
    bool removeLiftedTouch(engine::Touch& touch);  // true: it was the last finger
    void beginPinch();
    void reportPinch();
    engine::Vec2 calcPinchCenterPosition() const;
    float calcPinchMagnitude(engine::Vec2 center) const;
    void beginTapOrSwipe(engine::Touch& touch);
    bool isSecondTap(double now) const;
    void waitForSecondTap();
    void reportTapIfCertain();
    double estimateSwipeSeconds() const;
    void reportSwipe(const engine::Touch& touch);
    void glide(engine::Vec2 distance);

    engine::Node* _target = nullptr;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::Vec2 _start, _lastDelta;
    float _pinchBeganMagnitude = 0;
    double _beganAt = -1;     // when the first finger was noticed; -1: there was none, or its touch was cancelled
    double _noticeDelay = 0;  // the finger may have come down so many seconds earlier: touches are read once a frame
    bool _enabled = true, _isMultiTouch = false, _isSwiping = false, _isDoubleTap = false;
    bool _hasTapped = false;
    bool _canSecondTapFollow = false;
};
