#pragma once

namespace engine {

// The device's boot time, by its own clock. It changes only when somebody sets the clock, and tells by how much.
double switchedOnAt();
void setClockForward(double seconds);  // for tests: sets the clock, while no time passes

}  // namespace engine
