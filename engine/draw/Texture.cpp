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
            if (pixels.empty()) decodeFile();
        });
        return pixels;
    }

private:
    void decodeFile() {
        const Bytes bytes = std::exchange(file, {});  // frees them at the end
        std::optional<Pixels> decoded = decodeImage(bytes);
        if (!decoded) {
            logWarning("The picture %s is damaged", name.c_str());
            return;
        }
        isOpaque = engine::isOpaque(*decoded);
        pixels = std::move(*decoded);
        premultiply(pixels);
        const Size fullSize = *imageSize(bytes);
        if (fullSize != resolution) pixels = shrink(std::move(pixels), fullSize, resolution);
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
static float screenSharpness() {
    constexpr float sharpest = 2.25f;
    return isEveryFrameDrawn() ? pixelsPerPoint() : sharpest;
}

Texture* Texture::fromFile(const std::string& path, bool isForList) {
    const auto written = timeOf(path);
    Texture* texture = fromBytes(readFile(path).value_or(Bytes()), path);
    if (!texture) return nullptr;
    texture->_path = path;
    texture->_written = written;
    if (isForList) texture->reduceForList();
    return texture;
}

void Texture::reduceForList() {
    constexpr float maxSideInList = 142;  // in points
    const auto [width, height] = _resolution;
    const float factor = std::max(width, height) / (maxSideInList * screenSharpness());
    if (factor <= 2) return;  // it would save little memory
    _resolution = {std::ceil(width / factor), std::ceil(height / factor)};
    _content->resolution = _resolution;
}

Texture* Texture::fromBytes(std::vector<std::uint8_t> file, std::string name) {
    std::optional<Size> size = imageSize(file);
    if (!size) return nullptr;
    Texture* texture = make<Texture>(pointSize(file).value_or(*size));
    // A cheap phone's screen has little more than one pixel a point. Finer pictures would only take its memory.
    constexpr float fineScreen = 1.5f;
    if (screenSharpness() >= fineScreen) texture->_resolution = *size;
    texture->_content.reset(new Content{std::move(file), std::move(name), texture->_resolution});
    if (isEveryFrameDrawn()) texture->decodeInBackground();
    return texture;
}

void Texture::decodeInBackground() {
    // All pictures that wait share this token, so that arePicturesDecoded() knows when there is none left.
    std::shared_ptr<void> token = decoding.lock();
    if (!token) token = std::make_shared<char>();
    decoding = token;
    // Each picture is uploaded as soon as it is decoded, while a transition still covers the screen. All of them at
    // once would take many frames' time.
    auto upload = whileAlive(this, [this] { glName(); });
    auto decode = [weakContent = std::weak_ptr(_content), upload, token] {
        if (auto content = weakContent.lock()) content->decode();
        post(upload);
    };
    // Begins in the next frame, to leave the processor to this one.
    post([weakContent = std::weak_ptr(_content), decode] {
        const bool isNeeded = !weakContent.expired();  // unless the picture was drawn or dropped meanwhile
        if (isNeeded) runInBackground(decode);
    });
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
    const bool wasLostWithContext = !_gl && !_content && !_path.empty();
    if (wasLostWithContext) _content.reset(new Content{readFile(_path).value_or(Bytes()), _path, _resolution});
    if (!_content || !hasGraphics()) return _gl;
    const Pixels& pixels = _content->decode();
    const bool isDamaged = pixels.size() != byteCount();
    if (isDamaged) return _gl;  // it keeps its content, so that the file is not read again
    upload(pixels.data());
    _isOpaque = _content->isOpaque;
    _content = nullptr;
    return _gl;
}

void Texture::upload(const std::uint8_t* pixels) {
    const int width = static_cast<int>(_resolution.width), height = static_cast<int>(_resolution.height);
    const bool isNew = !_gl;
    if (isNew) _gl.make(glGenTextures);
    glBindTexture(GL_TEXTURE_2D, _gl);
    if (!isNew) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        return;
    }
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
        const bool canBeReadAgain = !texture->_path.empty() && !texture->isOutdated();
        if (!texture->_gl || canBeReadAgain) continue;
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

Rect SpriteFrame::placedIn(const Rect& untrimmed) const {
    Size trimmed{area.width, area.height};
    if (rotated) std::swap(trimmed.width, trimmed.height);
    const float scaleX = untrimmed.width / size.width, scaleY = untrimmed.height / size.height;
    return {untrimmed.x + ((size.width - trimmed.width) / 2 + offset.x) * scaleX,
            untrimmed.y + ((size.height - trimmed.height) / 2 + offset.y) * scaleY, trimmed.width * scaleX,
            trimmed.height * scaleY};
}

std::array<Vec2, 4> SpriteFrame::texels() const {
    const float scaleX = 1 / texture->size().width, scaleY = 1 / texture->size().height;
    const float left = area.x * scaleX, right = area.right() * scaleX;
    const float top = area.y * scaleY, bottom = area.top() * scaleY;  // the texture's y points down, but a Rect's up
    if (rotated) return {Vec2{left, top}, {left, bottom}, {right, bottom}, {right, top}};
    return {Vec2{left, bottom}, {right, bottom}, {right, top}, {left, top}};
}

}  // namespace engine
