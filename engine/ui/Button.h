#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

// A button with a picture for each state (normal, pressed, disabled), any of which may be empty.
class Button : public Widget {
public:
    Button() { setTouchEnabled(true); }
    void setPictures(const std::string& normal, const std::string& pressed = "", const std::string& disabled = "");
    void setFrames(SpriteFrame normal, SpriteFrame pressed = {}, SpriteFrame disabled = {});

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _normal, _pressed, _disabled;
};

}  // namespace engine
