#pragma once
#include "engine/base/Geometry.h"
#include <vector>

namespace engine {

// Turns the mouse wheel into touches: one finger that drags the list under the mouse or, elsewhere, two that pinch.
class Wheel {
public:
    void turn(float notches, Vec2 mouse);  // above 0: upwards, which scrolls back or enlarges
    void moveFingers();                    // once a frame: moves the fingers, and lifts them when the wheel rests

private:
    void putFingersDown(float notches, Vec2 mouse);
    std::vector<Vec2> fingers() const;

    bool _isTurning = false, _isPinching = false;
    Vec2 _start;                                     // where the mouse was when the wheel began to turn
    Vec2 _dragPerNotch;                              // how far the finger drags a list
    float _movedNotches = 0, _remainingNotches = 0;  // the fingers follow the wheel smoothly, and so later
};

}  // namespace engine
