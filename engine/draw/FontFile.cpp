#include "engine/draw/FontFile.h"
#include "engine/base/Log.h"
#include <SDL_ttf.h>
#include <algorithm>

namespace engine {

namespace {

constexpr const char* japaneseFont = "/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf";
constexpr int referenceSize = 1000;

// A character that the Japanese font has only under another code point.
struct LookAlike {
    char32_t letter, other;
    std::string_view text;
};
constexpr LookAlike lookAlikes[] = {{U'¥', U'￥', "￥"}, {U'−', U'－', "－"}, {U'–', U'-', "-"},
                                    {U'—', U'―', "―"},   {U'·', U'・', "・"}, {U'•', U'・', "・"}};

FontFile& systemFont() {
    static FontFile& font = *[] {
        auto* font = new FontFile(readPlainFile(japaneseFont).value_or(Bytes{}));
        if (!*font) logError("The font %s cannot be read; texts stay blank", japaneseFont);
        return font;
    }();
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

const FontFile::Glyph& FontFile::glyph(char32_t letter) {
    auto known = _glyphs.find(letter);
    return known != _glyphs.end() ? known->second : _glyphs.emplace(letter, measure(letter)).first->second;
}

FontFile::Glyph FontFile::measure(char32_t letter) const {
    int advance = letter < 0x2000 ? referenceSize / 2 : referenceSize;
    std::string_view instead;
    if (_reference && !TTF_GlyphIsProvided32(_reference.get(), letter)) {
        auto other = std::find_if(std::begin(lookAlikes), std::end(lookAlikes),
                                  [letter](const LookAlike& pair) { return pair.letter == letter; });
        if (other != std::end(lookAlikes)) {
            letter = other->other;
            instead = other->text;
        }
    }
    if (_reference) TTF_GlyphMetrics32(_reference.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return {static_cast<float>(advance) / referenceSize, instead};
}

}  // namespace engine
