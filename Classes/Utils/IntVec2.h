#pragma once
#include <compare>

// The column and the row of a tile on a board, or the distance between two tiles.
struct IntVec2 {
    int x = 0, y = 0;

    IntVec2 operator+(IntVec2 o) const { return {x + o.x, y + o.y}; }
    IntVec2 operator-(IntVec2 o) const { return {x - o.x, y - o.y}; }
    auto operator<=>(const IntVec2&) const = default;
};
