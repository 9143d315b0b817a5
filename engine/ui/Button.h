#pragma once
#include "engine/draw/Texture.h"
#include "engine/ui/Text.h"

namespace engine {

// A button with a picture for each state (normal, pressed, disabled), any of which may be empty. After a tap it is
// drawn for a moment as if it sprang back to its size; its scale() stays as it is.
class Button : public Widget {
public:
    Button() { setTouchEnabled(true); }
    void setPictures(const std::string& normal, const std::string& pressed = "", const std::string& disabled = "");
    void setFrames(SpriteFrame normal, SpriteFrame pressed = {}, SpriteFrame disabled = {});
    void handleTouch(Touch& touch, TouchPhase phase) override;
    void visit(Canvas& canvas, const Transform& parentToWorld, Color tint) override;

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    float springScale() const;

    SpriteFrame _normal, _pressed, _disabled;
    double _tappedAt = 0;
};

}  // namespace engine
