#pragma once
#include <concepts>
#include <random>

// Each number comes from a new generator, which the system seeds, so that no player can predict the next.
namespace PWUtils::MathUtil {

std::mt19937 getMt();
double getRandom_0_1();  // at least 0, and less than 1

template <std::floating_point T> T getRandomReal(T a, T b) {
    T low = a < b ? a : b, high = a < b ? b : a;
    return low + (high - low) * static_cast<T>(getRandom_0_1());
}

// `a` and `b` are possible results, too, and either of them may be the larger one.
template <std::integral T> T getRandomInteger(T a, T b) {
    if (a == b) return a;
    std::mt19937 generator = getMt();
    return std::uniform_int_distribution<T>(a < b ? a : b, a < b ? b : a)(generator);
}

int getDigit(unsigned number);  // how many decimal digits it has; 0 has none

}  // namespace PWUtils::MathUtil
