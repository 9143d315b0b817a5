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

// While one of these lives, randomSeed() has another sequence. It is for what time brings by itself, such as blinks and
// visits: else the same seed would throw otherwise after a longer look at the board.
class ChanceApart {
public:
    ChanceApart();
    ~ChanceApart();
    ChanceApart(const ChanceApart&) = delete;

private:
    bool _wasApart;
};

}  // namespace engine
