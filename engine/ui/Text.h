#pragma once
#include "engine/draw/Font.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

// Text in a TrueType font. Its size is right as soon as anything about it is set.
class Text : public Widget {
public:
    Text() = default;
    explicit Text(const std::string& text, float fontSize = 24, Color color = {});

    const std::string& text() const { return _text; }
    void setText(const std::string& text);
    const TextStyle& style() const { return _style; }
    void setStyle(const TextStyle& style);
    void setFont(const std::string& font);
    void setFontSize(float size);
    void setArea(Size area);  // width 0: no wrapping; height 0: as high as the text
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    Color textColor() const { return _textColor; }
    void setTextColor(Color color) { _textColor = color; }
    Color outlineColor() const { return _outlineColor; }
    void setOutline(Color color, int width);  // width 0: none
    struct Shadow {
        Color color;
        Vec2 offset;
        int blur = 0;
        bool operator==(const Shadow&) const = default;
    };
    const std::optional<Shadow>& shadow() const { return _shadow; }
    void setShadow(std::optional<Shadow> shadow);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void refresh();

    std::string _text;
    TextStyle _style;
    TextBlock _block;
    Color _textColor, _outlineColor;
    std::optional<Shadow> _shadow;
    SpriteFrame _rendered;  // made when it is first drawn
};

// Text in a bitmap font, whose letters are pictures.
class BitmapText : public Widget {
public:
    BitmapText() = default;
    BitmapText(const std::string& font, const std::string& text);
    const std::string& text() const { return _text; }
    void setText(const std::string& text);
    void setFont(const std::string& fntFile);

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    struct Letters;
    std::shared_ptr<const Letters> _letters;
    std::string _text;
};

}  // namespace engine
