#pragma once

namespace engine {

// When the device was switched on, according to its present clock. If a player sets the clock an hour forward, this
// time is an hour later, too. Otherwise it stays the same until the device restarts. So a change of this time reveals
// that the player has changed the clock.
double deviceBootTime();
void setClockForward(double seconds);  // for tests: acts as if the player had set the device's clock forward

}  // namespace engine
