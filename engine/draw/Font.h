#pragma once
#include "engine/draw/Texture.h"
#include <optional>

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// How a text is set. A font name that is not in the game's folders means the one Japanese font.
struct TextStyle {
    std::string font;
    float size = 24;
    float lineHeight = 0;  // 0: the font's own
    Size area;             // width 0: as wide as the text; height 0: as high as its lines
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    bool operator==(const TextStyle&) const = default;
};

// The lines of a text, wrapped to the style's width, and the room they take. Japanese wraps without blanks. The same
// with and without graphics.
struct TextBlock {
    std::vector<std::string> lines;
    Size size;
};
TextBlock layOut(const std::string& text, const TextStyle& style);
float lineHeightOf(const TextStyle& style);

// What a text is painted with. Outline and shadow reach beyond the text's own room and take none.
struct TextPaint {
    struct Shadow {
        Color color;
        Vec2 offset;
        int blur = 0;
        bool operator==(const Shadow&) const = default;
    };
    Color color;
    Color outline;
    int outlineWidth = 0;
    std::optional<Shadow> shadow;
    bool operator==(const TextPaint&) const = default;
};

// A painted text, or some lines of a long one, and where it lies when the text's room starts at 0, 0.
struct TextPicture {
    SpriteFrame frame;
    Rect area;
};
std::vector<TextPicture> paint(const TextBlock& block, const TextStyle& style, const TextPaint& paint);

// How many pixels of the screen a point has: texts are painted that sharp.
float textSharpness();
void setTextSharpness(float pixelsPerPoint);

}  // namespace engine
