#include "engine/draw/FontFile.h"
#include "engine/base/Log.h"
#include "engine/io/Utf8.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <array>

namespace engine {

namespace {

constexpr int referenceSize = 1000;  // letters are measured in this size, and the results converted to size 1

// Drawn in place of characters that the fonts lack: signs, kanji in the form that newer devices write, and emoji.
constexpr struct {
    char32_t missing;
    std::string_view similar;
} lookAlikes[] = {
    {U'¥', "￥"},  {U'−', "－"},  {U'–', "-"},   {U'—', "―"},   {U'·', "・"},  {U'•', "・"},  {U'ゔ', "ヴ"},
    {U'𠮟', "叱"}, {U'𠮷', "吉"}, {U'俠', "侠"}, {U'俱', "倶"}, {U'剝', "剥"}, {U'吞', "呑"}, {U'啞', "唖"},
    {U'噓', "嘘"}, {U'嚙', "噛"}, {U'囊', "嚢"}, {U'塡', "填"}, {U'姸', "妍"}, {U'屛', "屏"}, {U'屢', "屡"},
    {U'幷', "并"}, {U'搔', "掻"}, {U'摑', "掴"}, {U'潑', "溌"}, {U'瀆', "涜"}, {U'焰', "焔"}, {U'瘦', "痩"},
    {U'禱', "祷"}, {U'簞', "箪"}, {U'繡', "繍"}, {U'繫', "繋"}, {U'萊', "莱"}, {U'蔣', "蒋"}, {U'蟬', "蝉"},
    {U'蠟', "蝋"}, {U'軀', "躯"}, {U'醬', "醤"}, {U'醱', "醗"}, {U'頰', "頬"}, {U'顚', "顛"}, {U'驒', "騨"},
    {U'鷗', "鴎"}, {U'鹼', "鹸"}, {U'麴', "麹"}, {U'🤍', "♡"},  {U'🤎', "❤"},  {U'🩵', "❤"},  {U'🩶', "❤"},
    {U'🩷', "❤"},  {U'🥰', "😍"}, {U'🥹', "😢"}, {U'🥺', "😢"},
};

std::string_view lookAlikeOf(char32_t letter) {
    for (const auto& [missing, similar] : lookAlikes)
        if (missing == letter) return similar;
    return {};
}

// Skin tones, and the key around a digit, only change the emoji before them. The fonts have no colours to show that.
bool isInvisible(char32_t letter) {
    return std::u32string_view(U"🏻🏼🏽🏾🏿\u20E3").find(letter) != std::u32string_view::npos;
}

std::string_view substituteOf(char32_t letter) {
    constexpr std::string_view invisibleCharacter = "\u200D";
    return isInvisible(letter) ? invisibleCharacter : lookAlikeOf(letter);
}

// Changes the letter before it: か and U+3099 make が, and characters from U+E0100 on select a variant of a kanji.
bool isMark(char32_t letter) {
    return letter == U'\u3099' || letter == U'\u309A' || (letter >= U'\U000E0100' && letter <= U'\U000E01EF');
}

// Never deleted: texts need the font until the process ends.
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

static std::unique_ptr<FontFile> loadFont(const std::string& name) {
    if (!fileExists(name)) return nullptr;
    auto font = std::make_unique<FontFile>(readFile(name).value_or(Bytes{}));
    if (*font) return font;
    logError("%s is no font", name.c_str());
    return nullptr;
}

FontFile& fontNamed(const std::string& name) {
    static auto& fonts = *new std::map<std::string, std::unique_ptr<FontFile>>;  // never deleted, as texts need them
    if (name.empty()) return systemFont();
    auto [entry, isNew] = fonts.try_emplace(name);
    std::unique_ptr<FontFile>& font = entry->second;
    if (isNew) font = loadFont(name);  // a missing font is only searched for once
    return font ? *font : systemFont();
}

void FontFile::Close::operator()(TTF_Font* font) const { TTF_CloseFont(font); }

FontFile::FontFile(Bytes file) : _file(std::move(file)), _reference(openFont(referenceSize)) {
    if (!_reference) return;
    _lineHeight = std::max(_lineHeight, static_cast<float>(TTF_FontHeight(_reference.get())) / referenceSize);
}

FontFile::OpenFont FontFile::openFont(int pixels) const {
    constexpr int closesFile = 1;
    if (!TTF_WasInit()) TTF_Init();
    SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));
    OpenFont font(file ? TTF_OpenFontRW(file, closesFile, pixels) : nullptr);
    if (!font) return nullptr;
    // Texts are laid out with widths from one large size. In small sizes, hinting and kerning would change them.
    TTF_SetFontHinting(font.get(), TTF_HINTING_NONE);
    TTF_SetFontKerning(font.get(), 0);
    return font;
}

TTF_Font* FontFile::fontInSize(int pixels) {
    // While a window is resized, each frame needs another font size: without a limit, the old ones would fill the
    // memory.
    constexpr std::size_t maxOpen = 64;
    if (_sizes.size() >= maxOpen && !_sizes.contains(pixels)) _sizes.clear();
    OpenFont& font = _sizes[pixels];
    if (!font) font = openFont(pixels);
    return font.get();
}

bool FontFile::hasGlyph(char32_t letter) const { return _reference && TTF_GlyphIsProvided32(_reference.get(), letter); }

const FontFile::Glyph& FontFile::glyph(char32_t letter) {
    auto measured = _glyphs.find(letter);
    if (measured == _glyphs.end()) measured = _glyphs.emplace(letter, findGlyph(letter)).first;
    return measured->second;
}

// At font size 1; estimated if the font is missing.
float FontFile::advanceOf(char32_t letter) const {
    const bool isLatin = letter < 0x2000;
    int advance = isLatin ? referenceSize / 2 : referenceSize;
    if (_reference) TTF_GlyphMetrics32(_reference.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return static_cast<float>(advance) / referenceSize;
}

// If no font has the letter, this font draws its sign for unknown letters.
FontFile::Glyph FontFile::glyphOfOtherFont(char32_t letter) {
    static const std::array otherFonts{readFont(LATIN_FONT), readFont(SIGN_FONT)};
    for (FontFile* font : otherFonts)
        if (font->hasGlyph(letter)) return {.font = font, .advance = font->advanceOf(letter)};
    return {.font = this, .advance = advanceOf(letter)};
}

// Decides how to draw a letter. Players write é, hearts and emoji in their names, which this font may lack. Then
// another font draws them, or this font draws a similar letter, which the result names as its `substitute`.
FontFile::Glyph FontFile::findGlyph(char32_t letter) {
    if (isMark(letter)) return {.font = this, .advance = 0};  // drawn on the letter before
    // The game's fonts are Japanese. Their comma is as wide as a digit, so that 1,000 would look like two numbers.
    if (letter == ',') return glyphOfOtherFont(letter);
    if (hasGlyph(letter)) return {.font = this, .advance = advanceOf(letter)};
    const std::string_view substitute = substituteOf(letter);
    if (substitute.empty()) return glyphOfOtherFont(letter);
    std::size_t start = 0;
    const char32_t similarLetter = nextLetter(substitute, start);  // the substitute is a single letter
    return {.font = this, .advance = glyph(similarLetter).advance, .substitute = substitute};
}

// A font may lack some letters, which then come from another one.
std::vector<TextRun> splitByFont(std::string_view line, FontFile& font) {
    std::vector<TextRun> runs;
    std::size_t position = 0;
    while (position < line.size()) {
        const std::size_t start = position;
        const char32_t letter = nextLetter(line, position);
        FontFile* letterFont = font.glyph(letter).font;
        const bool beginsRun = runs.empty() || runs.back().font != letterFont;
        if (beginsRun) runs.push_back({letterFont, {}});
        runs.back().letters += line.substr(start, position - start);
    }
    return runs;
}

}  // namespace engine
