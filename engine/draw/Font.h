#pragma once
#include "engine/draw/Texture.h"
#include <optional>
#include <string_view>

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// The font, size and alignment of a text. A font that is not in the game's folders falls back to the Japanese font.
struct TextStyle {
    std::string font;
    float size = 24;
    float lineHeight = 0;  // 0: the font's own
    Size area;             // width 0: as wide as the text; height 0: as high as its lines
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    bool operator==(const TextStyle&) const = default;
};

// The lines of a text, wrapped to the style's width, and their total size. Japanese wraps without spaces. The result is
// the same with and without a GL context.
struct TextBlock {
    std::vector<std::string> lines;
    Size size;
};
TextBlock layOut(const std::string& text, const TextStyle& style);
float lineHeightOf(const TextStyle& style);
// The position behind the first `count` letters of a text, as a player counts them: a character that only changes the
// letter before it, such as an accent or a skin tone, is not counted.
std::size_t endOfLetters(std::string_view text, int count);

// The colours and effects of a text. Outline and shadow extend beyond the text's size and do not add to it.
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

// A rendered text, or some lines of a long one, and its area relative to the text's origin.
struct TextPicture {
    SpriteFrame frame;
    Rect area;
};
std::vector<TextPicture> paint(const TextBlock& block, const TextStyle& style, const TextPaint& paint);

// Screen pixels per point. Texts are rendered at this resolution.
float textSharpness();
void setTextSharpness(float pixelsPerPoint);

}  // namespace engine
