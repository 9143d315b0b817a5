#pragma once

namespace engine {

// When the device was switched on, by its own clock. This changes only when somebody sets the clock, and by just as
// much.
double switchedOnAt();
void setClockForward(double seconds);  // for tests: sets the clock, while no time passes

}  // namespace engine
