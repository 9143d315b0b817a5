#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/Widget.h"

namespace engine {

// Text in a TrueType font. After each change, size() returns the new size at once.
class Text : public Widget {
public:
    using Shadow = TextPaint::Shadow;

    Text() = default;
    explicit Text(const std::string& text, float fontSize = 24, Color color = {});

    Text* clone() const;  // with the same look and position, but without a parent

    const std::string& text() const { return _text; }
    void setText(const std::string& text);
    const TextStyle& style() const { return _style; }
    void setStyle(const TextStyle& style);
    void setFont(const std::string& font);  // the name of its file
    void setFontSize(float size);
    // Wraps the text at this width, and aligns it within the box. Width 0: no wrapping; height 0: as high as the text.
    void setBoxSize(Size size);
    void setSize(Size size) override { setBoxSize(size); }
    void setAlignment(AlignX x, AlignY y = AlignY::Top);

    Color textColor() const { return _paint.color; }
    void setTextColor(Color color);
    Color outlineColor() const { return _paint.outline; }
    int outlineWidth() const { return _paint.outlineWidth; }
    void setOutline(Color color, int width);  // in points; 0: none
    const std::optional<Shadow>& shadow() const { return _paint.shadow; }
    void setShadow(std::optional<Shadow> shadow);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void layOutLines();
    void setPaint(const TextPaint& paint);

    std::string _text;
    TextStyle _style;
    TextBlock _block;
    TextPaint _paint;
    std::vector<TextPicture> _pictures;  // empty while the text is not on the screen
    bool _isPainted = false;             // whether _pictures show the present text
    float _paintedSharpness = 0;
};

class BitmapText : public Widget {
public:
    const std::string& text() const { return _text; }
    void setText(const std::string& text);
    void setFont(const std::string& fntFile);  // if the file is missing, keeps the old font

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Letters;
    void placeLetters();

    std::shared_ptr<const Letters> _letters;
    std::string _text;
    std::vector<std::pair<const SpriteFrame*, Rect>> _placedLetters;
};

}  // namespace engine
