#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

// A button with a picture for each state (normal, pressed, disabled), any of which may be empty, and an optional title.
class Button : public Widget {
public:
    Button() { setTouchEnabled(true); }
    void setPictures(const std::string& normal, const std::string& pressed = "", const std::string& disabled = "");
    void setFrames(SpriteFrame normal, SpriteFrame pressed = {}, SpriteFrame disabled = {});
    void setTitle(const std::string& text, float fontSize = 24, Color color = {});
    std::string title() const { return _title ? _title->text() : ""; }

    void setSize(Size size) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    void placeTitle();

    SpriteFrame _normal, _pressed, _disabled;
    RefPtr<Text> _title;
};

}  // namespace engine
