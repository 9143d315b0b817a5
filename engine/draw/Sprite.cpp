#include "engine/draw/Sprite.h"
#include "engine/draw/Canvas.h"

namespace engine {

Sprite::Sprite(const std::string& picture) : Sprite() {
    _needsPicture = true;
    setPicture(picture);
}

bool Sprite::setPicture(const std::string& name) { return setFrame(loadPicture(name)); }

bool Sprite::setFrame(SpriteFrame frame) {
    if (!frame) return false;
    setSize(frame.size);
    _frame = std::move(frame);
    return true;
}

void Sprite::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    canvas.drawPicture(_frame, {0, 0, size().width, size().height}, toWorld, tint, _flippedX);
}

}  // namespace engine
