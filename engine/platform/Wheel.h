#pragma once
#include "engine/base/Geometry.h"
#include <vector>

namespace engine {

class ScrollView;

// Lets the mouse wheel act like fingers on a touch screen. Over a list, one finger drags the list. Elsewhere, two
// fingers pinch, to zoom.
class Wheel {
public:
    // If `notches` is above 0, the wheel was turned upwards. This scrolls a list towards its start, or zooms in where
    // there is no list.
    void onTurned(float notches, Vec2 mouse);
    // Call this in each frame: moves the fingers a bit further, until they have gone as far as the wheel has turned.
    void moveSimulatedFingers();

private:
    void beginDrag(ScrollView* list, bool isUpwards);
    void beginPinch();
    std::vector<Vec2> placesAfter(float notches) const;

    bool _isTurning = false, _isPinching = false;
    Vec2 _start;                  // where the mouse was when the wheel began to turn
    Vec2 _dragPerNotch;           // how far the simulated finger drags a list
    float _movedNotches = 0;      // how far the simulated fingers have moved, in notches of the wheel
    float _remainingNotches = 0;  // how far they still have to move, in notches of the wheel
};

}  // namespace engine
