#pragma once
#include <string>

// What the player is told of a square that has given or offers something.
struct SquareReport {
    std::string text;
    std::string picture = {};  // only finds have one
};
