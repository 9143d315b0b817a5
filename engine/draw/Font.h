#pragma once
#include "engine/draw/Texture.h"
#include <optional>
#include <string_view>

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// A font that is not in the game's folders falls back to the Japanese font.
struct TextStyle {
    std::string font;
    float size = 24;
    float lineHeight = 0;  // 0: the font's own line height
    Size area;             // the room for the text; width 0: as wide as the text; height 0: as high as the text
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    bool operator==(const TextStyle&) const = default;
};

// A text, wrapped to the style's width. Lines and size do not depend on the screen, so a test without a window gets the
// same lines as a player.
struct TextBlock {
    std::vector<std::string> lines;
    Size size;
};
TextBlock layOut(const std::string& text, const TextStyle& style);
float lineHeightOf(const TextStyle& style);  // the distance from one line to the next
// How many bytes the first `count` letters of a text consist of. An accent, or another character that only changes the
// letter before it, does not count as a letter, but its bytes are included.
std::size_t bytesOfLetters(std::string_view text, int count);

// Outline and shadow do not change the text's size: they are drawn around it.
struct TextPaint {
    struct Shadow {
        Color color;
        Vec2 offset;
        int blur = 0;  // how far the shadow's edge fades out, in points; 0: sharp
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
    Rect area;  // where to draw the picture, counted from the bottom left corner of the text
};
std::vector<TextPicture> paintText(const TextBlock& block, const TextStyle& style, const TextPaint& paint);

// How many pixels a rendered text has for each point. drawView() sets this to the number for the window: otherwise,
// letters would be blurred.
float textSharpness();
void setTextSharpness(float pixelsPerPoint);

}  // namespace engine
