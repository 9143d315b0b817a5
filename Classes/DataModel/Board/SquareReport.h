#pragma once
#include <string>

struct SquareReport {
    std::string text;
    std::string picture = {};
};
