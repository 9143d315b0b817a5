#pragma once

namespace engine {

// When the device was switched on, by the device's clock. When somebody sets that clock, this time changes by as much
// as the clock does; otherwise it stays the same until the device restarts.
double deviceBootTime();
void setClockForward(double seconds);  // for tests: acts as if the player had set the device's clock

}  // namespace engine
