#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// One picture, as large as itself, anchored in its middle.
class Sprite : public Node {
public:
    Sprite() { setAnchor({0.5f, 0.5f}); }
    explicit Sprite(SpriteFrame frame) : Sprite() { setFrame(std::move(frame)); }
    // Null when the picture is missing: make<Sprite>("item_001.png").
    explicit Sprite(const std::string& picture);
    bool init() override { return !_wanted || _frame; }

    // Both keep the old picture when the new one is missing, and then answer false.
    bool setPicture(const std::string& name);
    bool setFrame(SpriteFrame frame);
    const SpriteFrame& frame() const { return _frame; }
    void setFlippedX(bool flipped) { _flippedX = flipped; }

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    bool _wanted = false, _flippedX = false;
};

}  // namespace engine
