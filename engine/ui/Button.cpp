#include "engine/ui/Button.h"
#include "engine/draw/Canvas.h"

namespace engine {

void Button::setPictures(const std::string& normal, const std::string& pressed, const std::string& disabled) {
    auto load = [](const std::string& name) { return name.empty() ? SpriteFrame{} : loadPicture(name); };
    setFrames(load(normal), load(pressed), load(disabled));
}

void Button::setFrames(SpriteFrame normal, SpriteFrame pressed, SpriteFrame disabled) {
    _normal = std::move(normal);
    _pressed = std::move(pressed);
    _disabled = std::move(disabled);
    if (_normal) fitTo(_normal.size);
}

void Button::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    const SpriteFrame& wanted = !isBright() ? _disabled : isHeld() ? _pressed : _normal;
    canvas.picture(wanted ? wanted : _normal, {0, 0, size().width, size().height}, toWorld, tint);
}

}  // namespace engine
