#pragma once
#include <string>

// The text and picture that show the player what a square gave or offers.
struct SquareReport {
    std::string text;
    std::string picture = {};  // "": only the text is shown
};
