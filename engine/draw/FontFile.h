#pragma once
#include "engine/io/Files.h"
#include <SDL_ttf.h>
#include <map>
#include <memory>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

// Glyphs are measured at one large reference size, so that a text has the same size at every resolution.
class FontFile {
public:
    struct Glyph {
        FontFile* font;                    // may be another font, if this one lacks the letter
        float advance;                     // to the next letter, at font size 1
        std::string_view substitute = {};  // a similar letter, if the font lacks this one; usually empty
    };

    explicit FontFile(Bytes file);
    explicit operator bool() const { return _reference != nullptr; }  // false if the file is no font
    const Glyph& glyph(char32_t letter);
    float lineHeight() const { return _lineHeight; }  // at font size 1
    TTF_Font* fontInSize(int pixels);  // null if the file is no font; a later call with another size may close it

private:
    struct Close {
        void operator()(TTF_Font* font) const;
    };
    using OpenFont = std::unique_ptr<TTF_Font, Close>;
    OpenFont openFont(int pixels) const;
    bool hasGlyph(char32_t letter) const;
    Glyph glyphOfOtherFont(char32_t letter);
    float advanceOf(char32_t letter) const;
    Glyph findGlyph(char32_t letter);

    Bytes _file;
    OpenFont _reference;       // in the large size in which letters are measured
    float _lineHeight = 1.2f;  // at least 1.2, since Japanese fonts have no space between lines
    std::unordered_map<char32_t, Glyph> _glyphs;
    std::map<int, OpenFont> _sizes;  // by size in pixels
};

// The Japanese font if the game has none of that name.
FontFile& fontNamed(const std::string& name);

struct TextRun {
    FontFile* font;
    std::string letters;
};
std::vector<TextRun> splitByFont(std::string_view line, FontFile& font);

}  // namespace engine
