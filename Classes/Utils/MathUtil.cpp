#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

namespace PWUtils::MathUtil {

std::mt19937 getMt() { return std::mt19937(engine::randomSeed()); }

double getRandom_0_1() {
    std::mt19937 generator = getMt();
    std::uint64_t low = generator(), high = generator();
    return static_cast<double>((high << 32 | low) >> 11) * 0x1p-53;  // the 53 bits that a double holds
}

int getDigit(unsigned number) {
    int digits = 0;
    for (; number > 0; number /= 10) ++digits;
    return digits;
}

}  // namespace PWUtils::MathUtil
