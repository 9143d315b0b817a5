#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include <vector>

// Recognises gestures: single and double taps, swipes, and pinches with two fingers. A class that needs some of these
// gestures derives from GestureDetector, and overrides their functions. Positions are in view coordinates, where y
// grows downwards. In movements (`delta`), y grows upwards. A touch that the system cancels is no gesture.
class GestureDetector {
public:
    virtual ~GestureDetector() = default;
    void initGestureDetector(engine::Node* target);  // recognises the gestures on `target`
    bool getGestureEnabled() const { return _enabled; }
    void setGestureEnabled(bool enabled) { _enabled = enabled; }  // false: ignores all touches

protected:
    virtual float shortestSwipe() const { return 20; }  // returns how far a finger has to move for a swipe
    // Returns how many seconds to wait for the second tap of a double tap. 0: there are no double taps.
    virtual float doubleTapInterval() const { return 0.27f; }
    virtual void onPinchBegan([[maybe_unused]] engine::Vec2 center) {}
    // `ratio`: the distance between the two fingers, divided by their distance when the pinch began.
    virtual void onPinchScaled([[maybe_unused]] engine::Vec2 center, [[maybe_unused]] float ratio) {}
    virtual void onPinchEnded() {}  // called when the last finger has left the screen
    virtual void onFingerDown() {}  // called when the first finger touches the screen, before its gesture is known
    virtual void onSwipeMoved([[maybe_unused]] engine::Vec2 delta) {}
    // Called when a swipe ends. `way`: the whole movement. `lastDelta`: the last step of the movement. `seconds`: how
    // long the whole swipe took. Unless overridden, this lets the content glide on after a quick swipe, by further
    // calls of onSwipeMoved().
    virtual void onSwipeEnded(engine::Vec2 way, engine::Vec2 lastDelta, double seconds);
    virtual void onOnceTapped([[maybe_unused]] engine::Vec2 place) {}
    virtual void onDoubleTapped([[maybe_unused]] engine::Vec2 place) {}
    void stopGliding();  // stops the movement that goes on after a quick swipe

private:
    void onTouchBegan(engine::Touch& touch);  // begins a tap or a swipe or, with a second finger, a pinch
    bool isThumbHoldingPhone() const;         // returns whether the only finger rests on the edge of the screen
    void onTouchMoved(engine::Touch& touch);  // reports the movement as a swipe or a pinch
    void onTouchEnded(engine::Touch& touch);  // reports the end of the gesture when the last finger has left the screen
    void onTouchCancelled(engine::Touch& touch);   // forgets the touch, without reporting a tap
    bool removeLiftedTouch(engine::Touch& touch);  // returns true if this was the last finger
    void beginPinch();   // measures the distance between the fingers, and calls onPinchBegan()
    void reportPinch();  // called when a finger has moved during a pinch; calls onPinchScaled()
    engine::Vec2 calcPinchCenterPosition() const;
    float calcPinchMagnitude(engine::Vec2 center) const;  // returns the fingers' mean distance from `center`
    void beginTapOrSwipe(engine::Touch& touch);           // called when the first finger touches the screen
    bool isSecondTap(double now) const;                   // returns whether this touch completes a double tap
    void waitForSecondTap();                              // starts the time in which a second tap can follow
    void reportTapIfCertain();                            // reports a single tap if no second tap can follow any more
    double estimateSwipeSeconds() const;                  // returns the duration of the swipe that ends now
    void reportSwipe(const engine::Touch& touch);         // calls onSwipeMoved() when the only finger has moved
    void glide(engine::Vec2 distance);                    // moves the content on, after a quick swipe

    engine::Node* _target = nullptr;
    std::vector<engine::RefPtr<engine::Touch>> _touches;
    engine::Vec2 _start, _lastDelta;
    float _pinchBeganMagnitude = 0;
    double _beganAt = -1;     // when the first finger was noticed; -1: there was none, or its touch was cancelled
    double _noticeDelay = 0;  // how many seconds before _beganAt the finger may have touched the screen, at most
    bool _enabled = true, _isMultiTouch = false, _isSwiping = false, _isDoubleTap = false;
    bool _hasTapped = false;           // whether the finger has lifted, and was not moved
    bool _canSecondTapFollow = false;  // whether a second tap would still make this a double tap
};
