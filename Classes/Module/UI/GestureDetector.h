#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include <vector>

// Turns touches into gestures: single and double taps, swipes, and pinches. A class that needs some of them derives
// from this, and overrides their functions. Positions are in view coordinates, where y grows downwards. In movements
// (`delta`) it grows upwards. A touch that the system cancels makes no gesture.
class GestureDetector {
public:
    virtual ~GestureDetector() = default;
    void initGestureDetector(engine::Node* target);  // recognises the gestures on `target`
    bool getGestureEnabled() const { return _enabled; }
    void setGestureEnabled(bool enabled) { _enabled = enabled; }

protected:
    virtual float shortestSwipe() const { return 20; }  // a shorter movement counts as a tap
    // How many seconds to wait for the second tap of a double tap. 0: there are no double taps.
    virtual float doubleTapInterval() const { return 0.27f; }
    virtual void onPinchBegan([[maybe_unused]] engine::Vec2 center) {}
    // `ratio`: the distance of the fingers, divided by their distance at the pinch's beginning.
    virtual void onPinchScaled([[maybe_unused]] engine::Vec2 center, [[maybe_unused]] float ratio) {}
    virtual void onPinchEnded() {}  // the last finger has left the screen
    virtual void onFingerDown() {}  // the first finger touches the screen; its gesture is not known yet
    virtual void onSwipeMoved([[maybe_unused]] engine::Vec2 delta) {}
    // The swipe has gone `way`, in so many seconds. After a quick swipe, the content glides on: unless overridden, this
    // calls onSwipeMoved() with ever smaller movements, until they end or another finger touches the screen.
    virtual void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds);
    virtual void onOnceTapped([[maybe_unused]] engine::Vec2 place) {}
    virtual void onDoubleTapped([[maybe_unused]] engine::Vec2 place) {}
    void stopGliding();  // ends the movement after a swipe

private:
    void onTouchBegan(engine::Touch& touch);
    bool isThumbHoldingPhone() const;  // the only finger rests on the edge of the screen
    void onTouchMoved(engine::Touch& touch);
    void onTouchEnded(engine::Touch& touch);
    void onTouchCancelled(engine::Touch& touch);
    bool removeLiftedTouch(engine::Touch& touch);  // true: it was the last finger
    void beginPinch();
    void reportPinch();  // called when one of several fingers has moved
    engine::Vec2 calcPinchCenterPosition() const;
    float calcPinchMagnitude(engine::Vec2 center) const;  // the fingers' mean distance from `center`
    void beginTapOrSwipe(engine::Touch& touch);           // called when the first finger touches the screen
    bool isSecondTap(double now) const;                   // whether this touch completes a double tap
    void reportTapWhenCertain();                          // when no second tap can follow any more
    void reportSwipe(const engine::Touch& touch);         // called when the only finger has moved
    void glide(engine::Vec2 distance);                    // moves the content on, after a quick swipe

    engine::Node* _target = nullptr;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::Vec2 _start, _lastDelta;
    float _pinchBeganMagnitude = 0;
    double _beganAt = -1;     // when the first finger was noticed; -1: never, or the touch was cancelled
    double _noticeDelay = 0;  // the finger may have touched the screen so many seconds earlier, after the last frame
    bool _enabled = true, _isMultiTouch = false, _isSwiping = false, _isDoubleTap = false, _isTapReady = false;
};
