#pragma once
#include "engine/base/Geometry.h"
#include <vector>

namespace engine {

class ScrollView;

// Lets the mouse wheel act like fingers: one that drags a list, or elsewhere two that pinch, to zoom.
class Wheel {
public:
    // Above 0, `notches` turn upwards: towards a list's start, or to zoom in.
    void onTurned(float notches, Vec2 mouse);
    // Call this in each frame.
    void moveSimulatedFingers();

private:
    void beginDrag(ScrollView* list, bool isUpwards);
    void beginPinch();
    std::vector<Vec2> placesAfter(float notches) const;

    bool _isTurning = false, _isPinching = false;
    Vec2 _start;         // of the mouse, when the wheel began to turn
    Vec2 _dragPerNotch;  // how far the simulated finger drags a list
    float _movedNotches = 0;
    float _remainingNotches = 0;
};

}  // namespace engine
