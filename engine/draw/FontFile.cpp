#include "engine/draw/FontFile.h"
#include "engine/base/Log.h"
#include "engine/io/Utf8.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <array>

namespace engine {

namespace {

constexpr int referenceSize = 1000;

// What the Japanese font lacks, each before its look-alike: signs, the forms of kanji that newer devices write, and
// emoji that the font of signs lacks, too.
constexpr std::string_view lookAlikes =
    "¥￥−－–-—―·・•・ゔヴ"
    "𠮟叱𠮷吉俠侠俱倶剝剥吞呑啞唖噓嘘嚙噛囊嚢塡填姸妍屛屏屢屡幷并搔掻摑掴潑溌瀆涜焰焔瘦痩"
    "禱祷簞箪繡繍繫繋萊莱蔣蒋蟬蝉蠟蝋軀躯醬醤醱醗頰頬顚顛驒騨鷗鴎鹼鹸麴麹"
    "🤍♡🤎❤🩵❤🩶❤🩷❤🥰😍🥹😢🥺😢";

std::string_view lookAlikeOf(char32_t letter) {
    for (std::size_t at = 0; at < lookAlikes.size();) {
        const char32_t lacking = nextLetter(lookAlikes, at);
        const std::size_t start = at;
        nextLetter(lookAlikes, at);
        if (lacking == letter) return lookAlikes.substr(start, at - start);
    }
    return {};
}

// Emoji modifiers that cannot be seen in one colour: skin tones, and the keycap around a digit.
bool isUnseen(char32_t letter) {
    return std::u32string_view(U"🏻🏼🏽🏾🏿\u20E3").find(letter) != std::u32string_view::npos;
}

// Whether it changes the letter before: か and U+3099 are が, and a kanji may name its variant.
bool isMark(char32_t letter) {
    return letter == U'\u3099' || letter == U'\u309A' || (letter >= U'\U000E0100' && letter <= U'\U000E01EF');
}

FontFile* readFont(const char* file) {
    auto* font = new FontFile(readPlainFile(file).value_or(Bytes{}));
    if (!*font) logError("The font %s cannot be read; its letters stay blank", file);
    return font;
}

FontFile& systemFont() {
    static FontFile& font = *readFont(JAPANESE_FONT);
    return font;
}

}  // namespace

FontFile& fontNamed(const std::string& name) {
    static auto& fonts = *new std::map<std::string, std::unique_ptr<FontFile>>;  // null: the system's
    if (name.empty()) return systemFont();
    auto [font, isNew] = fonts.try_emplace(name);
    if (isNew && fileExists(name)) {
        font->second = std::make_unique<FontFile>(readFile(name).value_or(Bytes{}));
        if (!*font->second) {
            logError("%s is no font", name.c_str());
            font->second = nullptr;
        }
    }
    return font->second ? *font->second : systemFont();
}

void FontFile::Close::operator()(TTF_Font* font) const { TTF_CloseFont(font); }

FontFile::FontFile(Bytes file) : _file(std::move(file)), _reference(open(referenceSize)) {
    if (!_reference) return;
    _lineHeight = std::max(_lineHeight, static_cast<float>(TTF_FontHeight(_reference.get())) / referenceSize);
}

FontFile::Open FontFile::open(int pixels) const {
    if (!TTF_WasInit()) TTF_Init();
    SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));
    Open font(file ? TTF_OpenFontRW(file, 1, pixels) : nullptr);
    if (font) {
        TTF_SetFontHinting(font.get(), TTF_HINTING_NONE);
        TTF_SetFontKerning(font.get(), 0);
    }
    return font;
}

TTF_Font* FontFile::at(int pixels) {
    constexpr std::size_t enough = 64;  // resizing the window asks for many sizes
    if (_sizes.size() >= enough && !_sizes.contains(pixels)) _sizes.clear();
    Open& font = _sizes[pixels];
    if (!font) font = open(pixels);
    return font.get();
}

bool FontFile::has(char32_t letter) const { return _reference && TTF_GlyphIsProvided32(_reference.get(), letter); }

const FontFile::Glyph& FontFile::glyph(char32_t letter) {
    auto known = _glyphs.find(letter);
    return known != _glyphs.end() ? known->second : _glyphs.emplace(letter, measure(letter)).first->second;
}

float FontFile::advanceOf(char32_t letter) const {
    int advance = letter < 0x2000 ? referenceSize / 2 : referenceSize;
    if (_reference) TTF_GlyphMetrics32(_reference.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return static_cast<float>(advance) / referenceSize;
}

FontFile::Glyph FontFile::measure(char32_t letter) {
    if (isMark(letter)) return {0, {}, this};
    // A Japanese font's comma is as wide as a digit: 1,000 would look like two numbers.
    if (has(letter) && letter != ',') return {advanceOf(letter), {}, this};
    const std::string_view substitute = isUnseen(letter) ? "\u200D" : lookAlikeOf(letter);
    if (std::size_t at = 0; !substitute.empty()) return {glyph(nextLetter(substitute, at)).advance, substitute, this};
    // For what players also write in their names: é, hearts and emoji.
    static const std::array others{readFont(LATIN_FONT), readFont(SIGN_FONT)};
    for (FontFile* other : others)
        if (other->has(letter)) return {other->advanceOf(letter), {}, other};
    return {advanceOf(letter), {}, this};
}

std::vector<TextRun> runsOf(std::string_view line, FontFile& font) {
    std::vector<TextRun> runs;
    for (std::size_t at = 0; at < line.size();) {
        std::size_t start = at;
        FontFile* drawing = font.glyph(nextLetter(line, at)).font;
        if (runs.empty() || runs.back().font != drawing) runs.push_back({drawing, {}});
        runs.back().letters += line.substr(start, at - start);
    }
    return runs;
}

}  // namespace engine
