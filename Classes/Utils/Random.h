#pragma once
#include "Utils/MathUtil.h"
#include <algorithm>
#include <vector>

// Picking from an empty list returns null.
namespace Random {

// A temporary list would be gone when the caller uses the result.
template <class T> void oneOf(const std::vector<T>&&) = delete;
template <class T, class Weight> void oneByWeight(const std::vector<T>&&, Weight) = delete;

template <class T> const T* oneOf(const std::vector<T>& from) {
    return from.empty() ? nullptr : &from[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, from.size() - 1)];
}

// As in: oneByWeight(rows, [](auto& row) { return row.probability; })
template <class T, class Weight> const T* oneByWeight(const std::vector<T>& from, Weight weight) {
    double sum = 0;
    for (const T& candidate : from) sum += std::max<double>(weight(candidate), 0);
    double random = PWUtils::MathUtil::getRandom_0_1() * sum;
    const T* chosen = nullptr;
    for (const T& candidate : from) {
        if (weight(candidate) <= 0) continue;
        chosen = &candidate;
        random -= weight(candidate);
        if (random < 0) return chosen;
    }
    return chosen;  // rounding errors may have left a little of `random`
}

template <class T> void shuffle(std::vector<T>& list) {
    std::shuffle(list.begin(), list.end(), PWUtils::MathUtil::getMt());
}

}  // namespace Random
