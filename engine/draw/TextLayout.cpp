#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include <algorithm>

namespace engine {

namespace {

struct Letter {
    char32_t code;
    std::string_view text;
    float advance;
};

char32_t decode(std::string_view text, std::size_t& at) {
    auto lead = static_cast<unsigned char>(text[at++]);
    int more = lead < 0xC0 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
    char32_t code = more ? lead & (0x3F >> more) : lead;
    for (; more > 0 && at < text.size() && (text[at] & 0xC0) == 0x80; --more) code = code << 6 | (text[at++] & 0x3F);
    return code;
}

// Letters of words that only break at blanks; everything from the general punctuation on breaks anywhere.
bool isOfWord(char32_t letter) { return letter < 0x2000; }

bool breaksBetween(char32_t before, char32_t after) {
    constexpr std::u32string_view neverFirst =
        U"、。，．・：；？！‥…ー〜～々」』）】〕〉》｝］”’％ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ,.:;!?)]}%";
    constexpr std::u32string_view neverLast = U"「『（【〔〈《｛［“‘([{";
    if (before == ' ') return after != ' ';
    if (after == ' ' || (isOfWord(before) && isOfWord(after))) return false;
    return neverFirst.find(after) == neverFirst.npos && neverLast.find(before) == neverLast.npos;
}

// Where the line that starts with `first` ends: as many letters as fit, back to where a break is allowed.
std::size_t endOfLine(const std::vector<Letter>& letters, std::size_t first, float width) {
    constexpr float rounding = 0.01f;
    std::size_t end = first;
    for (float taken = 0; end < letters.size(); ++end) {
        taken += letters[end].advance;
        bool fits = taken <= width + rounding || letters[end].code == ' ';  // blanks may hang over
        if (!fits && end > first) break;
    }
    if (end == letters.size()) return end;
    for (std::size_t at = end; at > first; --at)
        if (breaksBetween(letters[at - 1].code, letters[at].code)) return at;
    return end;
}

// Adds the lines of one paragraph and returns how wide they are.
float wrap(std::string_view paragraph, const TextStyle& style, std::vector<std::string>& lines) {
    static std::vector<Letter> letters;
    letters.clear();
    FontFile& font = fontNamed(style.font);
    for (std::size_t at = 0; at < paragraph.size();) {
        std::size_t start = at;
        char32_t code = decode(paragraph, at);
        auto& [advance, instead] = font.glyph(code);
        letters.push_back(
            {code, instead.empty() ? paragraph.substr(start, at - start) : instead, advance * style.size});
    }

    float widest = 0;
    std::size_t first = 0;
    do {
        std::size_t next = style.area.width > 0 ? endOfLine(letters, first, style.area.width) : letters.size();
        std::size_t end = next;
        while (next < letters.size() && end > first && letters[end - 1].code == ' ') --end;
        std::string& line = lines.emplace_back();
        float width = 0;
        for (; first < end; ++first) {
            line += letters[first].text;
            width += letters[first].advance;
        }
        widest = std::max(widest, width);
        first = next;
    } while (first < letters.size());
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

}  // namespace engine
