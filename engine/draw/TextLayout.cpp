#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include "engine/draw/LineBreaks.h"
#include "engine/io/Utf8.h"
#include <algorithm>
#include <numeric>

namespace engine {

namespace {

// Adds the lines of one paragraph and returns how wide they are.
float wrap(std::string_view paragraph, const TextStyle& style, std::vector<std::string>& lines) {
    std::u32string letters;
    std::vector<std::string_view> drawn;
    std::vector<float> advances;
    FontFile& font = fontNamed(style.font);
    for (std::size_t at = 0; at < paragraph.size();) {
        std::size_t start = at;
        letters += nextLetter(paragraph, at);
        const FontFile::Glyph& glyph = font.glyph(letters.back());
        drawn.push_back(glyph.substitute.empty() ? paragraph.substr(start, at - start) : glyph.substitute);
        advances.push_back(glyph.advance * style.size);
    }

    bool wraps = style.area.width > 0 && std::accumulate(advances.begin(), advances.end(), 0.f) > style.area.width;
    float widest = 0;
    std::size_t first = 0;
    for (std::size_t next : wraps ? endsOfLines(letters, advances, style.area.width) : std::vector{letters.size()}) {
        std::size_t end = next;
        while (next < letters.size() && end > first && isBlank(letters[end - 1])) --end;
        std::string& line = lines.emplace_back();
        float width = 0;
        for (; first < end; ++first) {
            line += drawn[first];
            width += advances[first];
        }
        widest = std::max(widest, width);
        first = next;
    }
    return widest;
}

}  // namespace

float lineHeightOf(const TextStyle& style) {
    return style.lineHeight > 0 ? style.lineHeight : fontNamed(style.font).lineHeight() * style.size;
}

TextBlock layOut(const std::string& text, const TextStyle& style) {
    TextBlock block;
    float width = 0;
    for (std::size_t start = 0; start <= text.size() && !text.empty();) {
        std::size_t end = std::min(text.find('\n', start), text.size());
        width = std::max(width, wrap(std::string_view(text).substr(start, end - start), style, block.lines));
        start = end + 1;
    }
    float height = lineHeightOf(style) * static_cast<float>(block.lines.size());
    block.size = {style.area.width > 0 ? style.area.width : width, style.area.height > 0 ? style.area.height : height};
    return block;
}

std::size_t endOfLetters(std::string_view text, int count) {
    std::size_t end = 0;
    bool mayJoin = false;  // one such mark a letter, or a name could be of any length
    for (std::size_t at = 0; at < text.size(); end = at) {
        const bool takesRoom = fontNamed("").glyph(nextLetter(text, at)).advance > 0;
        if ((takesRoom || !mayJoin) && --count < 0) break;
        mayJoin = takesRoom;
    }
    return end;
}

}  // namespace engine
