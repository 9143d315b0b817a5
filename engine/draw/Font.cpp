#include "engine/draw/Font.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <map>
#include <unordered_map>

namespace engine {

namespace {

constexpr const char* japaneseFont = "/usr/share/fonts/truetype/motoya-l-maruberi/MTLmr3m.ttf";
float sharpness = 1;

// ---- Fonts ----

struct CloseFont {
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using OpenFont = std::unique_ptr<TTF_Font, CloseFont>;

struct Glyph {
    float advance;             // in a text of size 1
    std::string_view instead;  // drawn in place of one that the font lacks
};

// One font file. Its letters are measured at one large size, so that a text takes the same room however sharp it is
// painted.
class Font {
public:
    explicit Font(Bytes file) : _file(std::move(file)), _reference(open(referenceSize)) {
        if (_reference)
            _height = std::max(_height, static_cast<float>(TTF_FontHeight(_reference.get())) / referenceSize);
    }

    explicit operator bool() const { return _reference != nullptr; }
    float height() const { return _height; }  // of a line in a text of size 1
    const Glyph& glyph(char32_t letter) {
        auto known = _glyphs.find(letter);
        return known != _glyphs.end() ? known->second : _glyphs.emplace(letter, measure(letter)).first->second;
    }
    TTF_Font* at(int pixels) {
        OpenFont& font = _sizes[pixels];
        if (!font) font = open(pixels);
        return font.get();
    }

private:
    static constexpr int referenceSize = 1000;

    OpenFont open(int pixels) const {
        if (!TTF_WasInit()) TTF_Init();
        SDL_RWops* file = SDL_RWFromConstMem(_file.data(), static_cast<int>(_file.size()));
        OpenFont font(file ? TTF_OpenFontRW(file, 1, pixels) : nullptr);
        if (font) TTF_SetFontHinting(font.get(), TTF_HINTING_NONE), TTF_SetFontKerning(font.get(), 0);
        return font;
    }

    Glyph measure(char32_t letter) const {
        struct LookAlike {
            char32_t letter, other;
            std::string_view text;
        };
        static constexpr LookAlike lookAlikes[] = {{U'¥', U'￥', "￥"}, {U'−', U'－', "－"}, {U'–', U'-', "-"},
                                                   {U'—', U'―', "―"},   {U'·', U'・', "・"}, {U'•', U'・', "・"}};
        std::string_view instead;
        if (_reference && !TTF_GlyphIsProvided32(_reference.get(), letter))
            for (auto& pair : lookAlikes)
                if (pair.letter == letter) letter = pair.other, instead = pair.text;
        int advance = letter < 0x2000 ? referenceSize / 2 : referenceSize;
        if (_reference) TTF_GlyphMetrics32(_reference.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
        return {static_cast<float>(advance) / referenceSize, instead};
    }

    Bytes _file;
    OpenFont _reference;
    float _height = 1.2f;  // Japanese fonts leave no room between lines of their own
    std::unordered_map<char32_t, Glyph> _glyphs;
    std::map<int, OpenFont> _sizes;
};

Font& systemFont() {
    static Font& font = *[] {
        auto* font = new Font(readPlainFile(japaneseFont).value_or(Bytes{}));
        if (!*font) logError("The font %s cannot be read; texts stay blank", japaneseFont);
        return font;
    }();
    return font;
}

Font& fontNamed(const std::string& name) {
    static auto& fonts = *new std::map<std::string, std::unique_ptr<Font>>;  // null: the system's
    if (name.empty()) return systemFont();
    auto [font, isNew] = fonts.try_emplace(name);
    if (isNew && fileExists(name)) {
        font->second = std::make_unique<Font>(readFile(name).value_or(Bytes{}));
        if (!*font->second) logError("%s is no font", name.c_str()), font->second = nullptr;
    }
    return font->second ? *font->second : systemFont();
}

float lineHeightOf(const TextStyle& style) {
    return style.lineHeight > 0 ? style.lineHeight : fontNamed(style.font).height() * style.size;
}

// ---- Wrapping ----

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
    Font& font = fontNamed(style.font);
    for (std::size_t at = 0; at < paragraph.size();) {
        std::size_t start = at;
        char32_t code = decode(paragraph, at);
        const Glyph& glyph = font.glyph(code);
        auto text = glyph.instead.empty() ? paragraph.substr(start, at - start) : glyph.instead;
        letters.push_back({code, text, glyph.advance * style.size});
    }

    float widest = 0;
    std::size_t first = 0;
    do {
        std::size_t next = style.area.width > 0 ? endOfLine(letters, first, style.area.width) : letters.size();
        std::size_t end = next;
        while (next < letters.size() && end > first && letters[end - 1].code == ' ') --end;
        std::string& line = lines.emplace_back();
        float width = 0;
        for (; first < end; ++first) line += letters[first].text, width += letters[first].advance;
        widest = std::max(widest, width);
        first = next;
    } while (first < letters.size());
    return widest;
}

// ---- Painting ----

// How much of each pixel a shape covers.
struct Coverage {
    int width, height;
    std::vector<std::uint8_t> pixels;

    Coverage(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t* row(int y) { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
    const std::uint8_t* row(int y) const { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
};

void drawLine(Coverage& into, const SDL_Surface& line, int left, int top) {
    int width = std::min(line.w, into.width - left), height = std::min(line.h, into.height - top);
    for (int y = std::max(0, -top); y < height; ++y) {
        auto* from =
            reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(line.pixels) + y * line.pitch);
        std::uint8_t* to = into.row(top + y) + left;
        for (int x = 0; x < width; ++x) to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x] >> 24));
    }
}

// The shape, grown by so many pixels all around.
Coverage grown(const Coverage& shape, float radius) {
    Coverage result = shape;
    int reach = static_cast<int>(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            float within =
                std::clamp(radius + 0.5f - std::hypot(static_cast<float>(dx), static_cast<float>(dy)), 0.f, 1.f);
            int weight = static_cast<int>(within * 256);
            if (weight == 0) continue;
            int left = std::max(0, -dx), right = shape.width - std::max(0, dx);
            for (int y = std::max(0, -dy); y < shape.height - std::max(0, dy); ++y) {
                const std::uint8_t* from = shape.row(y + dy) + dx;
                std::uint8_t* to = result.row(y);
                for (int x = left; x < right; ++x)
                    to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x] * weight >> 8));
            }
        }
    return result;
}

// Each pixel becomes the mean of its neighbours in a row, and the picture is turned; so two passes blur it both ways.
Coverage blurredAndTurned(const Coverage& shape, int radius) {
    Coverage result(shape.height, shape.width);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* from = shape.row(y);
        int sum = 0;
        for (int x = -radius; x < shape.width; ++x) {
            if (x + radius < shape.width) sum += from[x + radius];
            if (x - radius > 0) sum -= from[x - radius - 1];
            if (x >= 0) result.row(x)[y] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
        }
    }
    return result;
}

// Lays one colour over what is there, moved by so many pixels.
void cover(std::vector<std::uint8_t>& rgba, const Coverage& shape, Color color, int right, int down) {
    for (int y = std::max(0, down); y < shape.height + std::min(0, down); ++y)
        for (int x = std::max(0, right); x < shape.width + std::min(0, right); ++x) {
            int alpha = shape.row(y - down)[x - right] * color.a / 255;
            if (alpha == 0) continue;
            std::uint8_t* pixel = &rgba[4 * (static_cast<std::size_t>(y) * static_cast<std::size_t>(shape.width) +
                                             static_cast<std::size_t>(x))];
            int below = pixel[3] * (255 - alpha) / 255, both = alpha + below;
            auto mixed = [&](int above, int under) {
                return static_cast<std::uint8_t>((above * alpha + under * below) / both);
            };
            pixel[0] = mixed(color.r, pixel[0]);
            pixel[1] = mixed(color.g, pixel[1]);
            pixel[2] = mixed(color.b, pixel[2]);
            pixel[3] = static_cast<std::uint8_t>(both);
        }
}

float shareOf(AlignX align) { return align == AlignX::Left ? 0 : align == AlignX::Center ? 0.5f : 1; }
float shareOf(AlignY align) { return align == AlignY::Top ? 0 : align == AlignY::Center ? 0.5f : 1; }

}  // namespace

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

TextPicture paint(const TextBlock& block, const TextStyle& style, const TextPaint& paint) {
    TTF_Font* font = fontNamed(style.font).at(std::max(1, static_cast<int>(std::lround(style.size * sharpness))));
    if (!font) return {};
    struct FreeSurface {
        void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
    };
    std::vector<std::unique_ptr<SDL_Surface, FreeSurface>> lines;
    int width = 0;
    for (auto& line : block.lines) {
        lines.emplace_back(TTF_RenderUTF8_Blended(font, line.c_str(), {255, 255, 255, 255}));
        if (lines.back()) width = std::max(width, lines.back()->w);
    }
    if (width == 0) return {};

    // Room around the letters for all that reaches beyond them.
    auto shadow = paint.shadow.value_or(TextPaint::Shadow{});
    float outline = static_cast<float>(paint.outlineWidth) * sharpness;
    int blur = static_cast<int>(std::lround(static_cast<float>(shadow.blur) * sharpness / 2));
    int shadowRight = static_cast<int>(std::lround(shadow.offset.x * sharpness));
    int shadowDown = static_cast<int>(std::lround(-shadow.offset.y * sharpness));
    int margin =
        static_cast<int>(std::ceil(outline)) + 2 * blur + std::max(std::abs(shadowRight), std::abs(shadowDown)) + 1;

    float lineHeight = lineHeightOf(style) * sharpness;
    float height = lineHeight * static_cast<float>(lines.size());
    Coverage letters(width + 2 * margin, static_cast<int>(std::ceil(height)) + 2 * margin);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i]) continue;
        float left = static_cast<float>(width - lines[i]->w) * shareOf(style.alignX);
        float top = lineHeight * static_cast<float>(i) + (lineHeight - static_cast<float>(lines[i]->h)) / 2;
        drawLine(letters, *lines[i], margin + static_cast<int>(left), margin + static_cast<int>(std::lround(top)));
    }
    Coverage outlined = outline > 0 ? grown(letters, outline) : letters;

    std::vector<std::uint8_t> rgba(letters.pixels.size() * 4);
    if (paint.shadow) {
        Coverage cast = outlined;
        for (int pass = 0; pass < 4 && blur > 0; ++pass) cast = blurredAndTurned(cast, blur);
        cover(rgba, cast, shadow.color, shadowRight, shadowDown);
    }
    if (outline > 0) cover(rgba, outlined, paint.outline, 0, 0);
    cover(rgba, letters, paint.color, 0, 0);

    Size picture = Size{static_cast<float>(letters.width), static_cast<float>(letters.height)} * (1 / sharpness);
    Size room = Size{static_cast<float>(width), height} * (1 / sharpness);
    float border = static_cast<float>(margin) / sharpness;
    float left = (block.size.width - room.width) * shareOf(style.alignX) - border;
    float top = block.size.height - (block.size.height - room.height) * shareOf(style.alignY) + border;
    return {frameOf(Texture::fromPixels(letters.width, letters.height, std::move(rgba))),
            {left, top - picture.height, picture.width, picture.height}};
}

float textSharpness() { return sharpness; }
void setTextSharpness(float pixelsPerPoint) { sharpness = pixelsPerPoint; }

}  // namespace engine
