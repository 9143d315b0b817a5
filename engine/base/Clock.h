#pragma once
#include <cstdint>

namespace engine {

// The device clock in seconds since 1970, with microseconds. Nothing else reads the system's clock. Tests and scripts
// can let time pass, or hold the clock so that only step() advances it.
double deviceTime();
void shiftDeviceTime(double seconds);
void holdDeviceTime(double at);

// When the device was switched on, by its own clock. This changes only when the clock is set, and by just as much.
double switchedOnAt();
void setClockForward(double seconds);  // as a person does; no time passes

// A fresh seed from the system's randomness. After seedRandom() the sequence repeats exactly.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

}  // namespace engine
