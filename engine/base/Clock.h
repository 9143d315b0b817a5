#pragma once
#include <cstdint>

namespace engine {

// In seconds since 1970. Use it instead of the system's clock, which tests and scripts cannot change.
double deviceTime();
// ---- For tests and scripts ----
void shiftDeviceTime(double seconds);
void holdDeviceTime(double time);  // from now on, only step() advances the clock

// Truly random until seedRandom() is called.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

// While it exists, randomSeed() uses a second sequence on this thread. Idle animations, such as blinking eyes, need it:
// if they used up numbers of the first sequence, a longer wait would change how the dice fall.
class ScopedRandomSequence {
public:
    ScopedRandomSequence();
    ~ScopedRandomSequence();
    ScopedRandomSequence(const ScopedRandomSequence&) = delete;

private:
    bool _wasInSecondSequence;
};

}  // namespace engine
