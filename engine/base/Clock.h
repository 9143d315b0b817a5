#pragma once
#include <cstdint>

namespace engine {

// The device clock in seconds since 1970, with microseconds, and the only place where it is read. Tests and scripts
// shift it, or hold it still so that only steps of the frame move it.
double deviceTime();
void shiftDeviceTime(double seconds);
void holdDeviceTime(double at);

// A fresh seed from the system's randomness. After seedRandom() the sequence repeats exactly.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

}  // namespace engine
