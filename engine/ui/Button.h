#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

// A button with a picture for each state: normal, pressed and disabled. If the picture for a state is missing, the
// button shows the normal one.
class Button : public Widget {
public:
    Button() { setTouchEnabled(true); }
    // These functions set the pictures. Until setSize() is called, the button is as large as the normal picture.
    void setPictures(const std::string& normal, const std::string& pressed = "", const std::string& disabled = "");
    void setFrames(SpriteFrame normal, SpriteFrame pressed = {}, SpriteFrame disabled = {});
    void handleTouch(Touch& touch, TouchPhase phase) override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    float springScale() const;  // returns the button's scale during the short bounce after a tap

    SpriteFrame _normal, _pressed, _disabled;
    double _tappedAt = 0;  // the deviceTime() of the last tap
};

}  // namespace engine
