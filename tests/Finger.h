#pragma once
#include "engine/scene/Touch.h"
#include "tests/Run.h"

// A finger that is moved by hand, where the Driver has no gesture for it. Its places are points of the world. After
// each move the game runs for a frame, or for `seconds`; with 0, two fingers move at the same time.
struct Finger {
    int number = 0;
    engine::Vec2 place = {};

    void down(engine::Vec2 at, double seconds = 0.02) { touch(engine::TouchPhase::Began, at, seconds); }
    void moveTo(engine::Vec2 at, int steps = 10, double seconds = 0.02) {
        for (const engine::Vec2 way = (at - place) / static_cast<float>(steps); steps > 0; --steps)
            touch(engine::TouchPhase::Moved, place + way, seconds);
    }
    void up(double seconds = 0.02) { touch(engine::TouchPhase::Ended, place, seconds); }
    void touch(engine::TouchPhase phase, engine::Vec2 at, double seconds = 0.02) {
        engine::feedTouch(number, phase, place = at);
        run(seconds);
    }
};
