#pragma once
#include "engine/base/Geometry.h"
#include <string>
#include <vector>

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// How a text looks. A font name that is not in the game's folders means the one Japanese font.
struct TextStyle {
    std::string font;
    float size = 24;
    float lineHeight = 0;  // 0: the font's own
    Size area;             // width 0: as wide as the text; height 0: as high as its lines
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    int outline = 0;  // width in points
    bool operator==(const TextStyle&) const = default;
};

// The lines of a text, wrapped to the style's width, and the room they take. Japanese wraps without blanks. The same
// with and without graphics.
struct TextBlock {
    std::vector<std::string> lines;
    Size size;
};
TextBlock layOut(const std::string& text, const TextStyle& style);

}  // namespace engine
