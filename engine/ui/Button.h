#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

// Shows the normal picture for a state that has none.
class Button : public Widget {
public:
    Button() { setTouchEnabled(true); }
    // Until setSize() is called, the button is as large as the normal picture.
    void setPictures(const std::string& normal, const std::string& pressed = "", const std::string& disabled = "");
    void setFrames(SpriteFrame normal, SpriteFrame pressed = {}, SpriteFrame disabled = {});
    void handleTouch(Touch& touch, TouchPhase phase) override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    float springScale() const;

    SpriteFrame _normal, _pressed, _disabled;
    double _tappedAt = 0;  // by deviceTime()
};

}  // namespace engine
