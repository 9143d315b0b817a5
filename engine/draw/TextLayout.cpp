#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include "engine/draw/LineBreaks.h"
#include "engine/io/Utf8.h"
#include <algorithm>
#include <numeric>

namespace engine {

namespace {

// The text between two line breaks.
struct Paragraph {
    std::u32string letters;
    std::vector<std::string_view> drawn;  // for each letter: the letter itself, or a similar one if the font lacks it
    std::vector<float> advances;          // the width of each letter

    Paragraph(std::string_view text, const TextStyle& style) {
        FontFile& font = fontNamed(style.font);
        std::size_t position = 0;
        while (position < text.size()) {
            const std::size_t start = position;
            letters += nextLetter(text, position);  // also advances the position
            const FontFile::Glyph& glyph = font.glyph(letters.back());
            drawn.push_back(glyph.substitute.empty() ? text.substr(start, position - start) : glyph.substitute);
            advances.push_back(glyph.advance * style.size);
        }
    }
    float width() const { return std::accumulate(advances.begin(), advances.end(), 0.f); }
};

// Returns where the blanks at the end of a line begin; `end` if the line does not end with a blank.
std::size_t startOfLastBlanks(std::u32string_view letters, std::size_t start, std::size_t end) {
    while (end > start && isBlank(letters[end - 1])) --end;
    return end;
}

// Divides a paragraph into lines that fit into the style's area, and adds them to `lines`. Returns the width of the
// widest line.
float addWrappedLines(std::string_view text, const TextStyle& style, std::vector<std::string>& lines) {
    const Paragraph paragraph(text, style);
    const std::size_t count = paragraph.letters.size();
    const float maxWidth = style.area.width;  // 0: no limit
    const bool needsWrapping = maxWidth > 0 && paragraph.width() > maxWidth;
    const std::vector<std::size_t> ends =
        needsWrapping ? endsOfLines(paragraph.letters, paragraph.advances, maxWidth) : std::vector{count};
    float widest = 0;
    std::size_t start = 0;
    for (std::size_t end : ends) {
        const bool isLastLine = end == count;  // keeps the blanks at its end
        const std::size_t visibleEnd = isLastLine ? end : startOfLastBlanks(paragraph.letters, start, end);
        std::string& line = lines.emplace_back();
        float width = 0;
        for (std::size_t i = start; i < visibleEnd; ++i) {
            line += paragraph.drawn[i];  // the letter, or a similar one if the font lacks it
            width += paragraph.advances[i];
        }
        widest = std::max(widest, width);
        start = end;
    }
    return widest;
}

}  // namespace

float lineHeightOf(const TextStyle& style) {
    return style.lineHeight > 0 ? style.lineHeight : fontNamed(style.font).lineHeight() * style.size;
}

// Divides a text into lines: at its line breaks, and where a line would be too long. The result has the size of the
// style's area. If the area's width or height is 0, the result is as wide or as high as the lines.
TextBlock layOut(const std::string& text, const TextStyle& style) {
    TextBlock block;
    float width = 0;
    std::size_t start = 0;
    const bool hasLines = !text.empty();
    // Not "<": if the text ends with a line break, an empty line begins at text.size().
    while (hasLines && start <= text.size()) {
        const std::size_t end = std::min(text.find('\n', start), text.size());
        const std::string_view paragraph = std::string_view(text).substr(start, end - start);
        width = std::max(width, addWrappedLines(paragraph, style, block.lines));
        start = end + 1;
    }
    const float height = lineHeightOf(style) * static_cast<float>(block.lines.size());
    const bool hasFixedWidth = style.area.width > 0, hasFixedHeight = style.area.height > 0;
    block.size = {hasFixedWidth ? style.area.width : width, hasFixedHeight ? style.area.height : height};
    return block;
}

// Returns where the first `count` letters of the text end, as a position in bytes. Used to limit the length of names.
std::size_t bytesOfLetters(std::string_view text, int count) {
    int letters = 0;
    std::size_t end = 0;
    bool isAfterLetter = false;
    while (end < text.size()) {
        std::size_t next = end;
        const char32_t character = nextLetter(text, next);                // also advances `next`
        const bool isMark = fontNamed("").glyph(character).advance <= 0;  // "" stands for the Japanese font
        // A mark, such as an accent, belongs to the letter before it. But if several marks follow a letter, the others
        // count as letters: otherwise a name could have thousands of marks.
        const bool isCounted = !isMark || !isAfterLetter;
        if (isCounted) ++letters;
        if (letters > count) break;
        isAfterLetter = !isMark;
        end = next;
    }
    return end;
}

}  // namespace engine
