#pragma once
#include "engine/base/Geometry.h"
#include <vector>

namespace engine {

// Lets the mouse wheel act like fingers on a touch screen: one that drags the list under the mouse, or two that pinch,
// to zoom.
class Wheel {
public:
    // Called when the wheel was turned. Above 0 means upwards, which scrolls towards the start, or enlarges.
    void turn(float notches, Vec2 mouse);
    // Called in each frame. Moves the fingers, and lifts them when they have followed the wheel to its end.
    void moveFingers();

private:
    void putFingersDown(float notches, Vec2 mouse);
    std::vector<Vec2> fingers() const;  // where the fingers are at present

    bool _isTurning = false, _isPinching = false;
    Vec2 _start;                                     // where the mouse was when the wheel began to turn
    Vec2 _dragPerNotch;                              // how far the finger drags a list for each notch of the wheel
    float _movedNotches = 0, _remainingNotches = 0;  // how far the fingers have followed the wheel, and still have to
};

}  // namespace engine
