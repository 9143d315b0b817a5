#pragma once
#include "engine/draw/Texture.h"
#include <optional>
#include <string_view>

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// If the game does not have `font`, it uses its Japanese font.
struct TextStyle {
    std::string font;
    float size = 24;
    float lineHeight = 0;  // 0: the font's own
    Size area;             // the room for the text; 0: as wide or as high as the text
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    bool operator==(const TextStyle&) const = default;
};

// A text, wrapped to the style's width. Its lines do not depend on the screen: a test without a window gets the same
// ones as a player.
struct TextBlock {
    std::vector<std::string> lines;
    Size size;
};
TextBlock layOut(const std::string& text, const TextStyle& style);
float lineHeightOf(const TextStyle& style);
// Where the first `count` letters end. An accent belongs to the letter before it.
std::size_t bytesOfLetters(std::string_view text, int count);

// Outline and shadow leave the text's size as it is.
struct TextPaint {
    struct Shadow {
        Color color;
        Vec2 offset;
        int blur = 0;  // in points; 0: sharp
        bool operator==(const Shadow&) const = default;
    };
    Color color;
    Color outline;
    int outlineWidth = 0;
    std::optional<Shadow> shadow;
    bool operator==(const TextPaint&) const = default;
};

// A long text has several pictures, each with some of its lines.
struct TextPicture {
    SpriteFrame frame;
    Rect area;  // from the bottom left corner of the text
};
std::vector<TextPicture> paintText(const TextBlock& block, const TextStyle& style, const TextPaint& paint);

// Pixels per point. drawView() sets that of the window: otherwise, letters would be blurred.
float textSharpness();
void setTextSharpness(float pixelsPerPoint);

}  // namespace engine
