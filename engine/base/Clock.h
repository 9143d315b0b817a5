#pragma once
#include <cstdint>

namespace engine {

// The device clock in seconds since 1970, with microseconds. Nothing else reads the system's clock. Tests and scripts
// can shift it, or hold it so that only step() advances it.
double deviceTime();
void shiftDeviceTime(double seconds);
void holdDeviceTime(double at);

// A fresh seed from the system's randomness. After seedRandom() the sequence repeats exactly.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

// While an object of this class exists, randomSeed() takes its numbers from a second sequence. Use it for what happens
// by itself as time passes, such as blinks and visits: otherwise waiting longer would change the throws that follow
// from a seed.
class SeparateRandomness {
public:
    SeparateRandomness();
    ~SeparateRandomness();
    SeparateRandomness(const SeparateRandomness&) = delete;

private:
    bool _wasSeparate;
};

}  // namespace engine
