#include "engine/draw/Texture.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include <GLES2/gl2.h>

namespace engine {

static std::optional<Pixels> decodePremultiplied(std::span<const std::uint8_t> file) {
    std::optional<Pixels> pixels = decodeImage(file);
    if (pixels) premultiply(*pixels);
    return pixels;
}

Texture* Texture::fromBytes(std::vector<std::uint8_t> file, std::string name) {
    std::optional<Size> size = imageSize(file);
    if (!size) return nullptr;
    Texture* texture = make<Texture>(*size);
    texture->_file = std::move(file);
    texture->_name = std::move(name);
    if (!isEveryFrameDrawn()) return texture;

    // Decodes it in the background from the next frame on, so that the frame that first shows it need not.
    auto decoded = whileAlive(texture, [texture](Pixels& pixels) {
        if (std::exchange(texture->_file, {}).empty()) return;  // it was drawn meanwhile
        texture->_pixels = std::move(pixels);
    });
    post(whileAlive(texture, [texture, decoded] {
        if (texture->_file.empty()) return;
        runInBackground([file = texture->_file, decoded] {
            if (std::optional<Pixels> pixels = decodePremultiplied(file))
                post([decoded, pixels = std::move(*pixels)]() mutable { decoded(pixels); });
        });
    }));
    return texture;
}

Texture* Texture::fromPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    if (width <= 0 || height <= 0 || rgba.size() != std::size_t{4} * width * height) return nullptr;
    Texture* texture = make<Texture>(Size{static_cast<float>(width), static_cast<float>(height)});
    texture->setPixels(std::move(rgba));
    return texture;
}

Texture::~Texture() {
    if (_gl) glDeleteTextures(1, &_gl);
}

void Texture::setPixels(std::vector<std::uint8_t> rgba) {
    if (rgba.size() != std::size_t{4} * static_cast<std::size_t>(_size.width * _size.height)) return;
    premultiply(rgba);
    _pixels = std::move(rgba);
    redrawView();
}

unsigned Texture::glName() {
    if (!_file.empty()) {
        if (auto pixels = decodePremultiplied(_file))
            _pixels = std::move(*pixels);
        else
            logWarning("The picture %s is damaged", _name.c_str());
        _file = {};
    }
    if (!_pixels.empty() && hasGraphics()) {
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
