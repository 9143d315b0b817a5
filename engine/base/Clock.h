#pragma once
#include <cstdint>

namespace engine {

// The device's time in seconds since 1970, with microseconds. Always use this instead of the system's clock, which
// tests and scripts cannot change.
double deviceTime();
void shiftDeviceTime(double seconds);  // for tests and scripts: acts as if so much time had passed
void holdDeviceTime(double time);      // for tests and scripts: sets the clock, which then only step() advances

// Returns a random number, as the seed for a random generator. After seedRandom(), the numbers depend only on its
// `seed`: a test that plays the same game twice then gets the same results.
std::uint32_t randomSeed();
void seedRandom(std::uint32_t seed);

// While an object of this class exists, randomSeed() takes its numbers on this thread from a second sequence. Use it
// for what happens by itself as time passes, such as the blinking of eyes. Otherwise a test that waits longer before it
// throws the dice would throw other numbers, even after the same seedRandom().
class ScopedRandomSequence {
public:
    ScopedRandomSequence();   // from now on, randomSeed() uses the second sequence
    ~ScopedRandomSequence();  // randomSeed() uses the same sequence as before
    ScopedRandomSequence(const ScopedRandomSequence&) = delete;

private:
    bool _wasInSecondSequence;
};

}  // namespace engine
