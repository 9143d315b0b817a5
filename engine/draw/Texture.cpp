#include "engine/draw/Texture.h"
#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include <GLES2/gl2.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <mutex>
#include <unordered_set>

namespace engine {

// A texture's picture until it is uploaded. A file is decoded once: in the background, or by the first frame that shows
// it, whichever comes first.
struct Texture::Content {
    std::vector<std::uint8_t> file;
    std::string name;
    Size resolution = {};
    Pixels pixels = {};
    bool isOpaque = false;
    std::once_flag once = {};

    const Pixels& decode() {
        std::call_once(once, [this] {
            if (!pixels.empty()) return;
            const Bytes from = std::exchange(file, {});
            std::optional<Pixels> decoded = decodeImage(from);
            if (!decoded) return logWarning("The picture %s is damaged", name.c_str());
            isOpaque = engine::isOpaque(*decoded);
            premultiply(pixels = std::move(*decoded));
            if (const Size size = *imageSize(from); size != resolution)
                pixels = shrink(std::move(pixels), size, resolution);
        });
        return pixels;
    }
};

static auto& allTextures = *new std::unordered_set<Texture*>;  // never destroyed: some of them outlive the statics

static std::weak_ptr<void> decoding;  // alive while pictures wait to be decoded in the background

static std::filesystem::file_time_type timeOf(const std::string& file) {
    std::error_code missing;
    return std::filesystem::last_write_time(file, missing);
}

Texture::Texture(Size size) : _size(size) { allTextures.insert(this); }

Texture::~Texture() {
    allTextures.erase(this);
    _gl.remove(glDeleteTextures);
}

// How many pixels the screen has for a point. Without a window, as many as the sharpest phones.
static float sharpness() {
    constexpr float sharpest = 2.25f;
    return isEveryFrameDrawn() ? pixelsPerPoint() : sharpest;
}

Texture* Texture::fromFile(const std::string& path, bool isForList) {
    const auto written = timeOf(path);
    Texture* texture = fromBytes(readFile(path).value_or(Bytes()), path);
    if (!texture) return nullptr;
    texture->_path = path;
    texture->_written = written;
    constexpr float pointsInList = 142;  // each way
    const auto [width, height] = texture->_resolution;
    if (const float times = std::max(width, height) / (pointsInList * sharpness()); isForList && times > 2)
        texture->_resolution = texture->_content->resolution = {std::ceil(width / times), std::ceil(height / times)};
    return texture;
}

Texture* Texture::fromBytes(std::vector<std::uint8_t> file, std::string name) {
    std::optional<Size> size = imageSize(file);
    if (!size) return nullptr;
    Texture* texture = make<Texture>(pointSize(file).value_or(*size));
    // A cheap phone's screen has little more than one pixel a point. Finer pictures would only take its memory.
    constexpr float fineScreen = 1.5f;
    if (sharpness() >= fineScreen) texture->_resolution = *size;
    texture->_content.reset(new Content{std::move(file), std::move(name), texture->_resolution});
    if (!isEveryFrameDrawn()) return texture;
    std::shared_ptr<void> job = decoding.lock();
    if (!job) decoding = job = std::make_shared<char>();
    auto upload = whileAlive(texture, [texture] { texture->glName(); });
    // Begins in the next frame, to leave the processor to this one.
    post([waiting = std::weak_ptr(texture->_content), upload, job] {
        if (waiting.expired()) return;  // it was drawn or dropped meanwhile
        runInBackground([waiting, upload, job] {
            if (auto content = waiting.lock()) content->decode();
            // Uploaded one by one, while a transition still covers them: all at once would take many frames' time.
            post(upload);
        });
    });
    return texture;
}

Texture* Texture::fromPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    if (width <= 0 || height <= 0 || rgba.size() != std::size_t{4} * width * height) return nullptr;
    Texture* texture = make<Texture>(Size{static_cast<float>(width), static_cast<float>(height)});
    texture->setPixels(std::move(rgba));
    return texture;
}

void Texture::setPixels(std::vector<std::uint8_t> rgba) {
    if (rgba.size() != byteCount()) return;
    premultiply(rgba);
    _content.reset(new Content{{}, {}, _resolution, std::move(rgba)});
    _path.clear();
    _isOpaque = false;
    redrawView();
}

bool Texture::isOutdated() const { return !_path.empty() && _written != timeOf(_path); }

unsigned Texture::glName() {
    if (!_gl && !_content && !_path.empty())  // lost with the GL context
        _content.reset(new Content{readFile(_path).value_or(Bytes()), _path, _resolution});
    if (!_content || !hasGraphics()) return _gl;
    // Pixels that do not fit stay where they are, so that a damaged file is read only once.
    if (const Pixels& pixels = _content->decode(); pixels.size() == byteCount()) {
        upload(pixels.data());
        _isOpaque = _content->isOpaque;
        _content = nullptr;
    }
    return _gl;
}

void Texture::upload(const std::uint8_t* pixels) {
    int width = static_cast<int>(_resolution.width), height = static_cast<int>(_resolution.height);
    const bool isNew = !_gl;
    if (isNew) _gl.make(glGenTextures);
    glBindTexture(GL_TEXTURE_2D, _gl);
    if (!isNew) return glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

Pixels Texture::download() {
    Pixels pixels(byteCount());
    if (!hasGraphics()) return pixels;
    GLName frameBuffer;
    frameBuffer.make(glGenFramebuffers);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, glName(), 0);
    glReadPixels(0, 0, static_cast<int>(_resolution.width), static_cast<int>(_resolution.height), GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.data());
    frameBuffer.remove(glDeleteFramebuffers);
    return pixels;
}

void Texture::saveAll() {
    for (Texture* texture : allTextures) {
        if (!texture->_gl || (!texture->_path.empty() && !texture->isOutdated())) continue;
        texture->_content.reset(new Content{{}, {}, texture->_resolution, texture->download()});
        texture->_gl.remove(glDeleteTextures);
    }
}

bool arePicturesDecoded() { return decoding.expired(); }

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
