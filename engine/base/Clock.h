#pragma once
#include <cstdint>

namespace engine {

// The device's time in seconds since 1970, with microseconds. Always use this instead of the system's clock, which
// tests and scripts cannot change.
double deviceTime();
void shiftDeviceTime(double seconds);  // for tests and scripts: acts as if so much time had passed
void holdDeviceTime(double time);      // for tests and scripts: sets the clock, which then only step() advances

// After seedRandom(), the numbers depend only on its `seed`: a test that plays the same game twice then gets the same
// results.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

// Keeps the random numbers of idle animations, such as the blinking of eyes, apart from those of the game: while an
// object of this class exists, randomSeed() uses a second sequence on this thread. So a test with a fixed seed throws
// the same dice, however long it waits before the throw.
class ScopedRandomSequence {
public:
    ScopedRandomSequence();
    ~ScopedRandomSequence();
    ScopedRandomSequence(const ScopedRandomSequence&) = delete;

private:
    bool _wasInSecondSequence;
};

}  // namespace engine
