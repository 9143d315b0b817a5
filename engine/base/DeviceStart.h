#pragma once

namespace engine {

// The time at which the device was switched on, according to its present clock. If a player sets the clock an hour
// forward, this time is an hour later, too. Otherwise it stays the same until the device restarts, so it reveals such a
// cheat.
double deviceBootTime();
void setClockForward(double seconds);  // for tests: does what a player does who sets the clock forward

}  // namespace engine
