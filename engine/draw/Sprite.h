#pragma once
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

// Has the size of its picture.
class Sprite : public Node {
public:
    Sprite() { setAnchor({0.5f, 0.5f}); }
    explicit Sprite(SpriteFrame frame) : Sprite() { setFrame(std::move(frame)); }
    // make<Sprite>("item_001.png") returns null when the picture is missing.
    explicit Sprite(const std::string& picture);
    bool init() override { return !_needsPicture || _frame; }

    bool setPicture(const std::string& name);  // false if it is missing: the old one stays
    bool setFrame(SpriteFrame frame);          // false if it is empty: the old one stays
    const SpriteFrame& frame() const { return _frame; }
    void setFlippedX(bool flipped) { _flippedX = flipped; }

protected:
    void draw(Canvas& canvas, const Transform& toWorld, Color tint) override;

private:
    SpriteFrame _frame;
    bool _needsPicture = false;  // whether init() fails without a picture
    bool _flippedX = false;
};

}  // namespace engine
