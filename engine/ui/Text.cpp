#include "engine/ui/Text.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include <map>
#include <sstream>

namespace engine {

// ---- Text ----

Text::Text(const std::string& text, float fontSize, Color color) : _text(text) {
    _style.size = fontSize;
    _paint.color = color;
    arrange();
}

Text* Text::clone() const {
    auto* copy = make<Text>();
    copy->_text = _text;
    copy->_style = _style;
    copy->_paint = _paint;
    copy->arrange();
    copy->setName(name());
    copy->setAnchor(anchor());
    copy->setPosition(position());
    copy->setScale(scaleX(), scaleY());
    copy->setRotation(rotation());
    copy->setColor(color());
    copy->setOpacity(opacity());
    return copy;
}

void Text::arrange() {
    _block = layOut(_text, _style);
    _sharpness = 0;
    Node::setSize(_block.size);
}

void Text::setText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    arrange();
}

void Text::setStyle(const TextStyle& style) {
    if (style == _style) return;
    _style = style;
    arrange();
}

void Text::setPaint(const TextPaint& paint) {
    if (paint == _paint) return;
    _paint = paint;
    _sharpness = 0;
}

namespace {
// A copy of `value` with one member changed.
template <class T, class Member> T with(T value, Member T::* member, const Member& to) {
    value.*member = to;
    return value;
}
}  // namespace

void Text::setFont(const std::string& font) { setStyle(with(_style, &TextStyle::font, font)); }
void Text::setFontSize(float size) { setStyle(with(_style, &TextStyle::size, size)); }
void Text::setArea(Size area) { setStyle(with(_style, &TextStyle::area, area)); }
void Text::setAlignment(AlignX x, AlignY y) {
    setStyle(with(with(_style, &TextStyle::alignX, x), &TextStyle::alignY, y));
}
void Text::setTextColor(Color color) { setPaint(with(_paint, &TextPaint::color, color)); }
void Text::setShadow(std::optional<Shadow> shadow) { setPaint(with(_paint, &TextPaint::shadow, shadow)); }
void Text::setOutline(Color color, int width) {
    setPaint(with(with(_paint, &TextPaint::outline, color), &TextPaint::outlineWidth, width));
}

void Text::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (_block.lines.empty()) return;
    float reach = _style.size;
    bool isSeen = canvas.sees(toWorld.apply(Rect{-reach, -reach, size().width + 2 * reach, size().height + 2 * reach}));
    if (!isSeen) {
        // Free the pictures of a text that is out of view: a long list would otherwise keep hundreds.
        _pictures.clear();
        _sharpness = 0;
    } else if (_sharpness != textSharpness()) {
        _pictures = paint(_block, _style, _paint);
        _sharpness = textSharpness();
    }
    for (auto& [frame, area] : _pictures) canvas.picture(frame, area, toWorld, tint);
}

// ---- Bitmap fonts ----

// The glyphs of a .fnt file, whose lines are a keyword followed by "key=value" pairs.
struct BitmapText::Letters {
    struct Letter {
        SpriteFrame frame;
        Vec2 offset;  // from the line's upper left corner to the glyph's, y down
        float advance;
    };
    float lineHeight = 0;
    std::map<char16_t, Letter> letters;

    static std::shared_ptr<const Letters> load(const std::string& file) {
        static std::map<std::string, std::weak_ptr<const Letters>> loaded;
        if (auto known = loaded[file].lock()) return known;
        std::optional<std::string> text = readText(file);
        if (!text) return nullptr;
        auto font = std::make_shared<Letters>();
        SpriteFrame page;
        std::istringstream lines(*text);
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with("common ")) font->lineHeight = number(line, " lineHeight=");
            if (line.starts_with("page ")) page = loadPicture(std::string(value(line, " file=")));
            if (line.starts_with("char ")) font->add(line, page);
        }
        loaded[file] = font;
        return font;
    }

private:
    static std::string_view value(std::string_view line, std::string_view key) {
        std::size_t at = line.find(key);
        if (at == line.npos) return {};
        line.remove_prefix(at + key.size());
        if (!line.starts_with('"')) return line.substr(0, line.find_first_of(" \r"));
        return line.substr(1, line.find('"', 1) - 1);
    }
    static float number(std::string_view line, std::string_view key) {
        return std::strtof(std::string(value(line, key)).c_str(), nullptr);
    }
    void add(std::string_view line, const SpriteFrame& page) {
        Letter letter{page, {number(line, " xoffset="), number(line, " yoffset=")}, number(line, " xadvance=")};
        letter.frame.size = {number(line, " width="), number(line, " height=")};
        letter.frame.area = {page.area.x + number(line, " x="), page.area.y + number(line, " y="),
                             letter.frame.size.width, letter.frame.size.height};
        letters[static_cast<char16_t>(number(line, " id="))] = letter;
    }
};

void BitmapText::setFont(const std::string& fntFile) {
    if (auto letters = Letters::load(fntFile))
        _letters = letters;
    else
        logWarning("There is no bitmap font \"%s\"", fntFile.c_str());
    arrange();
}

void BitmapText::setText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    arrange();
}

void BitmapText::arrange() {
    if (!_letters) return;
    _shown.clear();
    float width = 0;
    for (char16_t code : toUtf16(_text)) {
        auto letter = _letters->letters.find(code);
        if (letter == _letters->letters.end()) continue;
        auto& [frame, offset, advance] = letter->second;
        float top = _letters->lineHeight - offset.y;
        _shown.push_back({&frame, {width + offset.x, top - frame.size.height, frame.size.width, frame.size.height}});
        width += advance;
    }
    Node::setSize({width, _letters->lineHeight});
}

void BitmapText::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    for (auto& [frame, area] : _shown) canvas.picture(*frame, area, toWorld, tint);
}

}  // namespace engine
