#include "engine/ui/Picture.h"
#include "engine/draw/Canvas.h"

namespace engine {

bool Picture::setPicture(const std::string& name) { return setFrame(loadPicture(name)); }

bool Picture::setFrame(SpriteFrame frame) {
    if (!frame) return false;
    _frame = std::move(frame);
    fitTo(_frame.size);
    return true;
}

void Picture::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    canvas.picture(_frame, {0, 0, size().width, size().height}, toWorld, tint);
}

}  // namespace engine
