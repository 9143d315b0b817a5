#pragma once
#include "engine/base/Frame.h"
#include <cmath>

inline void run(double seconds) {
    for (long frames = std::lround(seconds * 60); frames > 0; --frames) engine::step(1 / 60.f);
}
