#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

namespace PWUtils::MathUtil {

std::mt19937 getMt() { return std::mt19937(engine::randomSeed()); }

// From 53 random bits, which is all that a double can hold.
double getRandom_0_1() {
    std::mt19937 generator = getMt();  // newly seeded, so that no player can predict the number
    const std::uint64_t low = generator();
    const std::uint64_t high = generator();
    const std::uint64_t random64Bits = high << 32 | low;
    const std::uint64_t random53Bits = random64Bits >> 11;
    return static_cast<double>(random53Bits) * 0x1p-53;
}

// Counts the digits: 3 for the number 250.
int getDigit(unsigned number) {
    int digitCount = 0;  // stays 0 for the number 0
    while (number > 0) {
        number /= 10;
        ++digitCount;
    }
    return digitCount;
}

}  // namespace PWUtils::MathUtil
