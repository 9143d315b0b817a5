#pragma once
#include <concepts>
#include <random>

// All the game's random numbers. Each call seeds a generator of its own from the system, so no player can foresee the
// next one.
namespace PWUtils::MathUtil {

std::mt19937 getMt();
double getRandom_0_1();  // below 1

template <std::floating_point T> T getRandomReal(T a, T b) {
    T low = a < b ? a : b, high = a < b ? b : a;
    return low + (high - low) * static_cast<T>(getRandom_0_1());
}

// Both ends included, in either order.
template <std::integral T> T getRandomInteger(T a, T b) {
    if (a == b) return a;
    std::mt19937 generator = getMt();
    return std::uniform_int_distribution<T>(a < b ? a : b, a < b ? b : a)(generator);
}

int getDigit(unsigned number);  // how many decimal digits; 0 has none

}  // namespace PWUtils::MathUtil
