#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include "engine/draw/LineBreaks.h"
#include "engine/io/Utf8.h"
#include <algorithm>
#include <numeric>
#include <ranges>

namespace engine {

namespace {

struct Paragraph {
    std::u32string letters;
    std::vector<std::string_view> drawn;  // each letter, or a similar one if the font lacks it
    std::vector<float> advances;

    Paragraph(std::string_view text, const TextStyle& style) {
        FontFile& font = fontNamed(style.font);
        std::size_t position = 0;
        while (position < text.size()) {
            const std::size_t start = position;
            letters += nextLetter(text, position);
            const FontFile::Glyph& glyph = font.glyph(letters.back());
            drawn.push_back(glyph.substitute.empty() ? text.substr(start, position - start) : glyph.substitute);
            advances.push_back(glyph.advance * style.size);
        }
    }
    float width() const { return std::accumulate(advances.begin(), advances.end(), 0.f); }
};

std::size_t startOfLastBlanks(std::u32string_view letters, std::size_t start, std::size_t end) {
    while (end > start && isBlank(letters[end - 1])) --end;
    return end;
}

// Adds some letters of a paragraph to the text, as its next line. The text is as wide as its widest line; layOut() sets
// the height when all lines are there.
void addLine(TextBlock& block, const Paragraph& paragraph, std::size_t start, std::size_t end) {
    std::string& line = block.lines.emplace_back();
    float width = 0;
    for (std::size_t i = start; i < end; ++i) {
        line += paragraph.drawn[i];  // the letter, or a similar one if the font lacks it
        width += paragraph.advances[i];
    }
    block.size.width = std::max(block.size.width, width);
}

// Divides a paragraph into lines that fit into the text's area. A line that goes on below loses the blanks at its end:
// they would push a centred line to the left.
void addParagraph(TextBlock& block, std::string_view text, const TextStyle& style) {
    const Paragraph paragraph(text, style);
    const std::size_t count = paragraph.letters.size();
    const float maxWidth = style.area.width;  // 0: no limit
    const bool needsWrapping = maxWidth > 0 && paragraph.width() > maxWidth;
    // Where each line ends, counted in letters.
    const std::vector<std::size_t> ends =
        needsWrapping ? endsOfLines(paragraph.letters, paragraph.advances, maxWidth) : std::vector{count};
    std::size_t start = 0;
    for (std::size_t end : ends) {
        // The last line keeps its blanks, so that a text field's caret moves on when the player types a space.
        const bool isLastLine = end == count;
        const std::size_t visibleEnd = isLastLine ? end : startOfLastBlanks(paragraph.letters, start, end);
        addLine(block, paragraph, start, visibleEnd);
        start = end;
    }
}

}  // namespace

float lineHeightOf(const TextStyle& style) {
    return style.lineHeight > 0 ? style.lineHeight : fontNamed(style.font).lineHeight() * style.size;
}

// Divides a text into lines: at its line breaks, and where a line would be too wide for the style's area.
TextBlock layOut(const std::string& text, const TextStyle& style) {
    TextBlock block;
    for (const auto paragraph : text | std::views::split('\n'))
        addParagraph(block, std::string_view(paragraph.begin(), paragraph.end()), style);  // also sets the width
    block.size.height = lineHeightOf(style) * static_cast<float>(block.lines.size());
    // The style may fix the width or the height, however long the text is. If they are 0, the text is as large as its
    // lines.
    if (style.area.width > 0) block.size.width = style.area.width;
    if (style.area.height > 0) block.size.height = style.area.height;
    return block;
}

// True for an accent, for example, which is drawn over the letter before it.
static bool isWithoutWidth(char32_t character) {
    FontFile& japaneseFont = fontNamed("");
    return japaneseFont.glyph(character).advance <= 0;
}

// Finds the end of a letter, to limit the length of players' names. An accent behind the letter belongs to it, but each
// further accent counts as a letter of its own: otherwise, a short name could have thousands of them.
static std::size_t endOfLetter(std::string_view text, std::size_t start) {
    std::size_t end = start;
    const char32_t letter = nextLetter(text, end);                 // also moves `end` behind the letter
    if (end == text.size() || isWithoutWidth(letter)) return end;  // the text ends, or this is a further accent
    std::size_t endOfNext = end;
    // The first accent belongs to the letter.
    const char32_t next = nextLetter(text, endOfNext);
    return isWithoutWidth(next) ? endOfNext : end;
}

std::size_t bytesOfLetters(std::string_view text, int count) {
    std::size_t end = 0;
    for (int i = 0; i < count && end < text.size(); ++i) end = endOfLetter(text, end);
    return end;
}

}  // namespace engine
