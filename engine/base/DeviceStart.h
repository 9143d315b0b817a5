#pragma once

namespace engine {

// When the device was switched on, by its present clock. If this changes without a restart, the player has changed the
// clock.
double deviceBootTime();
void setClockForward(double seconds);  // for tests: as if the player had changed the clock

}  // namespace engine
