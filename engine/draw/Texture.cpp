#include "engine/draw/Texture.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include <GLES2/gl2.h>

namespace engine {

Texture* Texture::fromBytes(std::vector<std::uint8_t> file, std::string name) {
    std::optional<Size> size = imageSize(file);
    if (!size) return nullptr;
    Texture* texture = make<Texture>(*size);
    texture->_file = std::move(file);
    texture->_name = std::move(name);
    return texture;
}

Texture* Texture::fromPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    if (width <= 0 || height <= 0 || rgba.size() != std::size_t{4} * width * height) return nullptr;
    Texture* texture = make<Texture>(Size{static_cast<float>(width), static_cast<float>(height)});
    texture->_pixels = std::move(rgba);
    return texture;
}

Texture::~Texture() {
    if (_gl) glDeleteTextures(1, &_gl);
}

void Texture::setPixels(std::vector<std::uint8_t> rgba) {
    if (rgba.size() != std::size_t{4} * static_cast<std::size_t>(_size.width * _size.height)) return;
    _pixels = std::move(rgba);
    redrawView();
}

unsigned Texture::glName() {
    if (!_file.empty()) {
        if (auto pixels = decodeImage(_file))
            _pixels = std::move(*pixels);
        else
            logWarning("The picture %s is damaged", _name.c_str());
        _file = {};
    }
    if (!_pixels.empty() && hasGraphics()) {
        premultiply(_pixels);
        upload(_pixels.data());
        _pixels = {};
    }
    return _gl;
}

void Texture::upload(const std::uint8_t* pixels) {
    int width = static_cast<int>(_size.width), height = static_cast<int>(_size.height);
    bool isNew = _gl == 0;
    if (isNew) glGenTextures(1, &_gl);
    glBindTexture(GL_TEXTURE_2D, _gl);
    if (!isNew) return glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// ---- Frames ----

SpriteFrame frameOf(Texture* texture) {
    return texture ? frameOf(texture, {0, 0, texture->size().width, texture->size().height}) : SpriteFrame{};
}

SpriteFrame frameOf(Texture* texture, const Rect& area) {
    return {texture, area, false, {}, {area.width, area.height}};
}

Rect SpriteFrame::placedIn(const Rect& place) const {
    Size left{area.width, area.height};
    if (rotated) std::swap(left.width, left.height);
    float x = place.width / size.width, y = place.height / size.height;
    return {place.x + ((size.width - left.width) / 2 + offset.x) * x,
            place.y + ((size.height - left.height) / 2 + offset.y) * y, left.width * x, left.height * y};
}

std::array<Vec2, 4> SpriteFrame::texels() const {
    float x = 1 / texture->size().width, y = 1 / texture->size().height;
    float left = area.x * x, right = area.right() * x, top = area.y * y, bottom = area.top() * y;
    if (rotated) return {Vec2{left, top}, {left, bottom}, {right, bottom}, {right, top}};
    return {Vec2{left, bottom}, {right, bottom}, {right, top}, {left, top}};
}

}  // namespace engine
