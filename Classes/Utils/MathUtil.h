#pragma once
#include <concepts>
#include <random>

// The game's random numbers. Each number comes from a new generator, which the system seeds, so that no player can
// predict the next.
namespace PWUtils::MathUtil {

std::mt19937 getMt();    // returns a new generator of random numbers
double getRandom_0_1();  // returns a number of at least 0, and less than 1

template <std::floating_point T> T getRandomReal(T a, T b) {
    T low = a < b ? a : b, high = a < b ? b : a;
    return low + (high - low) * static_cast<T>(getRandom_0_1());
}

// Returns a random whole number between `a` and `b`, both included. Either of them may be the larger one.
template <std::integral T> T getRandomInteger(T a, T b) {
    if (a == b) return a;
    std::mt19937 generator = getMt();
    return std::uniform_int_distribution<T>(a < b ? a : b, a < b ? b : a)(generator);
}

int getDigit(unsigned number);  // returns the number of decimal digits; 0 has none

}  // namespace PWUtils::MathUtil
