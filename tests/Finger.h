#pragma once
#include "engine/scene/Touch.h"
#include "tests/Run.h"

// For gestures that engine::Driver lacks, in world coordinates. After each step the game runs for `seconds`, by default
// for one frame. With 0 seconds, a second finger can move in the same frame.
struct Finger {
    int number = 0;
    engine::Vec2 position = {};

    void down(engine::Vec2 at, double seconds = 0.02) { touch(engine::TouchPhase::Began, at, seconds); }
    void moveTo(engine::Vec2 at, int steps = 10, double seconds = 0.02) {
        const engine::Vec2 stride = (at - position) / static_cast<float>(steps);
        for (int step = 0; step < steps; ++step) touch(engine::TouchPhase::Moved, position + stride, seconds);
    }
    void up(double seconds = 0.02) { touch(engine::TouchPhase::Ended, position, seconds); }
    void touch(engine::TouchPhase phase, engine::Vec2 at, double seconds = 0.02) {
        position = at;
        engine::feedTouch(number, phase, position);
        run(seconds);
    }
};
