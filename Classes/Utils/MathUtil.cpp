#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

namespace PWUtils::MathUtil {

std::mt19937 getMt() { return std::mt19937(engine::randomSeed()); }

// Returns a random number of at least 0 and less than 1: a random whole number of 53 bits, which is all that a double
// can hold, divided by 2 to the power of 53.
double getRandom_0_1() {
    std::mt19937 generator = getMt();  // a new one for each number, so that no player can predict the next
    const std::uint64_t low = generator();
    const std::uint64_t high = generator();
    const std::uint64_t random64Bits = high << 32 | low;
    const std::uint64_t random53Bits = random64Bits >> 11;
    return static_cast<double>(random53Bits) * 0x1p-53;
}

// Returns how many decimal digits the number has: 3 for 805, and none for 0.
int getDigit(unsigned number) {
    int digits = 0;
    while (number > 0) {
        number /= 10;
        ++digits;
    }
    return digits;
}

}  // namespace PWUtils::MathUtil
