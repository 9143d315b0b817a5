#pragma once
#include <string>

// What a square gave or offers.
struct SquareReport {
    std::string text;
    std::string picture = {};  // "": none
};
