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
    layOutLines();
}

Text* Text::clone() const {
    auto* copy = make<Text>();
    copy->_text = _text;
    copy->_style = _style;
    copy->_paint = _paint;
    copy->layOutLines();
    copy->setName(name());
    copy->setAnchor(anchor());
    copy->setPosition(position());
    copy->setScale(scaleX(), scaleY());
    copy->setRotation(rotation());
    copy->setColor(color());
    copy->setOpacity(opacity());
    return copy;
}

void Text::layOutLines() {
    _block = layOut(_text, _style);
    _isPainted = false;
    Node::setSize(_block.size);
}

void Text::setText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    layOutLines();
}

void Text::setStyle(const TextStyle& style) {
    if (style == _style) return;
    _style = style;
    layOutLines();
}

void Text::setPaint(const TextPaint& paint) {
    if (paint == _paint) return;
    _paint = paint;
    _isPainted = false;
}

void Text::setFont(const std::string& font) {
    TextStyle style = _style;
    style.font = font;
    setStyle(style);
}

void Text::setFontSize(float size) {
    TextStyle style = _style;
    style.size = size;
    setStyle(style);
}

void Text::setBoxSize(Size size) {
    TextStyle style = _style;
    style.area = size;
    setStyle(style);
}

void Text::setAlignment(AlignX x, AlignY y) {
    TextStyle style = _style;
    style.alignX = x;
    style.alignY = y;
    setStyle(style);
}

void Text::setTextColor(Color color) {
    TextPaint paint = _paint;
    paint.color = color;
    setPaint(paint);
}

void Text::setShadow(std::optional<Shadow> shadow) {
    TextPaint paint = _paint;
    paint.shadow = shadow;
    setPaint(paint);
}

void Text::setOutline(Color color, int width) {
    TextPaint paint = _paint;
    paint.outline = color;
    paint.outlineWidth = width;
    setPaint(paint);
}

// Only visible text has pictures: a long list would keep hundreds of them.
void Text::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (_block.lines.empty()) return;
    const float margin = _style.size;  // outlines, shadows and some letters are drawn outside of the text's size
    const Rect paintedArea{-margin, -margin, size().width + 2 * margin, size().height + 2 * margin};
    if (!canvas.isVisible(toWorld.apply(paintedArea))) {
        _pictures.clear();
        _isPainted = false;
        return;
    }
    const bool isSharp = _paintedSharpness == textSharpness();  // false if the window's size has changed
    if (!_isPainted || !isSharp) {
        _pictures = paintText(_block, _style, _paint);
        _paintedSharpness = textSharpness();
        _isPainted = true;
    }
    for (auto& [frame, area] : _pictures) canvas.drawPicture(frame, area, toWorld, tint);
}

// ---- Bitmap fonts ----

// The letters of a .fnt file, whose lines are such as "char id=65 x=10 ...".
struct BitmapText::Letters {
    struct Letter {
        SpriteFrame frame;
        Vec2 offset;  // of the picture: to the right from the letter's start, and down from the top of the line
        float advance = 0;
    };
    float lineHeight = 0;
    std::map<char16_t, Letter> letters;

    static std::shared_ptr<const Letters> load(const std::string& file) {
        static std::map<std::string, std::weak_ptr<const Letters>> fontsInUse;
        if (auto font = fontsInUse[file].lock()) return font;
        std::optional<std::string> text = readText(file);
        if (!text) return nullptr;
        auto font = std::make_shared<Letters>();
        SpriteFrame page;  // the picture that contains all letters
        std::istringstream lines(*text);
        std::string line;
        while (std::getline(lines, line)) {
            if (line.starts_with("common ")) font->lineHeight = readNumber(line, " lineHeight=");
            if (line.starts_with("page ")) page = loadPicture(std::string(readValue(line, " file=")));
            if (line.starts_with("char ")) font->add(line, page);
        }
        fontsInUse[file] = font;
        return font;
    }

private:
    static std::string_view readValue(std::string_view line, std::string_view key) {
        const std::size_t position = line.find(key);
        if (position == line.npos) return {};
        const std::string_view value = line.substr(position + key.size());
        const bool isQuoted = value.starts_with('"');
        return isQuoted ? value.substr(1, value.find('"', 1) - 1) : value.substr(0, value.find_first_of(" \r"));
    }
    static float readNumber(std::string_view line, std::string_view key) {
        return std::strtof(std::string(readValue(line, key)).c_str(), nullptr);
    }
    void add(std::string_view line, const SpriteFrame& page) {
        Letter letter;
        letter.offset = {readNumber(line, " xoffset="), readNumber(line, " yoffset=")};
        letter.advance = readNumber(line, " xadvance=");
        letter.frame =
            frameOf(page.texture, {page.area.x + readNumber(line, " x="), page.area.y + readNumber(line, " y="),
                                   readNumber(line, " width="), readNumber(line, " height=")});
        letters[static_cast<char16_t>(readNumber(line, " id="))] = letter;
    }
};

void BitmapText::setFont(const std::string& fntFile) {
    if (auto letters = Letters::load(fntFile))
        _letters = letters;
    else
        logWarning("There is no bitmap font \"%s\"", fntFile.c_str());
    placeLetters();
}

void BitmapText::setText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    placeLetters();
}

// Called when the text or its font has changed. Each letter is a small picture, and these are placed side by side.
void BitmapText::placeLetters() {
    if (!_letters) return;
    _placedLetters.clear();
    float width = 0;
    for (char16_t code : toUtf16(_text)) {
        auto letter = _letters->letters.find(code);
        if (letter == _letters->letters.end()) continue;
        // `advance` is how much of the line's width the letter takes. `offset` leads from the upper left corner of this
        // space to that of the letter's picture.
        const auto& [frame, offset, advance] = letter->second;
        const float top = _letters->lineHeight - offset.y;
        const Rect area{width + offset.x, top - frame.size.height, frame.size.width, frame.size.height};
        _placedLetters.push_back({&frame, area});
        width += advance;
    }
    Node::setSize({width, _letters->lineHeight});
}

void BitmapText::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    for (auto& [frame, area] : _placedLetters) canvas.drawPicture(*frame, area, toWorld, tint);
}

}  // namespace engine
