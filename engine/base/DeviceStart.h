#pragma once

namespace engine {

// When the device was switched on, in the time of its clock. Until the device restarts, this only changes when somebody
// sets the clock, and then by as many seconds as the clock: so it reveals a player who sets the clock forward.
double deviceBootTime();
void setClockForward(double seconds);  // for tests: acts as if the player had set the device's clock

}  // namespace engine
