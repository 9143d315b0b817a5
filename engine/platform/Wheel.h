#pragma once
#include "engine/base/Geometry.h"
#include <vector>

namespace engine {

// Turns the mouse wheel into touches: one finger that drags the list under the mouse or, elsewhere, two that pinch.
class Wheel {
public:
    void turn(float notches, Vec2 at);  // upwards: back to the list's start, or larger
    void move();                        // once a frame: moves the fingers on, and lifts them when the wheel rests

private:
    void putDown(float notches, Vec2 at);
    std::vector<Vec2> fingers() const;

    bool _isTurning = false, _isPinching = false;
    Vec2 _start, _way;             // of the dragging finger; the way of one notch
    float _turned = 0, _left = 0;  // in notches
};

}  // namespace engine
