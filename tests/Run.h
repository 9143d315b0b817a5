#pragma once
#include "engine/base/Frame.h"
#include <cmath>

// Lets the game run for that many seconds, at 60 frames a second.
inline void run(double seconds) {
    for (long frames = std::lround(seconds * 60); frames > 0; --frames) engine::step(1 / 60.f);
}
