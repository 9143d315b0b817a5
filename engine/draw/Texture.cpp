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
#include <atomic>
#include <cmath>
#include <filesystem>
#include <mutex>
#include <unordered_set>

namespace engine {

// A picture's file or pixels, until they are on the graphics card.
struct Texture::Content {
    std::vector<std::uint8_t> file;  // if this is empty, `name` is the file's path
    std::string name;
    Size resolution = {};
    Pixels pixels = {};
    bool isOpaque = false;
    std::once_flag once = {};

    // Called by the background thread, and by the first frame that shows the picture. If both do so at once, one waits.
    const Pixels& decode() {
        std::call_once(once, [this] {
            if (pixels.empty()) decodeFile();
        });
        return pixels;
    }

private:
    void decodeFile() {
        if (file.empty()) file = readFile(name).value_or(Bytes());
        const Bytes bytes = std::exchange(file, {});
        std::optional<Pixels> decoded = decodeImage(bytes);
        if (!decoded) {
            logWarning("The picture %s is damaged", name.c_str());
            return;
        }
        isOpaque = engine::isOpaque(*decoded);
        pixels = std::move(*decoded);
        premultiply(pixels);
        const Size fullSize = *imageSizeInPixels(bytes);
        if (fullSize != resolution) pixels = shrink(std::move(pixels), fullSize, resolution);
    }
};

// For backUpTexturesWithoutFile(). Never destroyed: when the process ends, some textures outlive static variables.
static auto& allTextures = *new std::unordered_set<Texture*>;

static std::atomic<int> picturesToDecode = 0;

static std::filesystem::file_time_type timeOf(const std::string& file) {
    std::error_code missing;
    return std::filesystem::last_write_time(file, missing);
}

Texture::Texture(Size size) : _size(size) { allTextures.insert(this); }

Texture::~Texture() {
    allTextures.erase(this);
    _gl.remove(glDeleteTextures);
}

// In pixels per point. Without a window, that of the phone with the sharpest screen.
static float screenSharpness() {
    constexpr float sharpestPhone = 2.25f;
    return isEveryFrameDrawn() ? pixelsPerPoint() : sharpestPhone;
}

// Enough of the file to contain the picture's size. A photo's metadata may come before it.
static Bytes readHeader(const std::string& path) {
    constexpr std::size_t usualLength = 4096;
    Bytes start = readFile(path, usualLength).value_or(Bytes());
    return imageSizeInPixels(start) ? start : readFile(path).value_or(Bytes());
}

// Reads only the size. A new screen loads many pictures at once: read in full, they would delay its first frame. So
// Content::decode() reads them later, mostly in the background.
Texture* Texture::fromFile(const std::string& path, bool asThumbnail) {
    const auto written = timeOf(path);  // before reading: if the file changes meanwhile, isOutdated() notices it
    Texture* texture = fromBytes(readHeader(path), path);
    if (!texture) return nullptr;
    texture->_content->file.clear();  // it held only the header; decode() will read the whole file
    texture->_path = path;
    texture->_written = written;
    if (asThumbnail) texture->shrinkToThumbnail();
    return texture;
}

void Texture::shrinkToThumbnail() {
    constexpr float maxSideInList = 142;  // in points
    const auto [width, height] = _resolution;
    const float factor = std::max(width, height) / (maxSideInList * screenSharpness());
    constexpr float minFactor = 2;  // a smaller factor would save little memory
    if (factor <= minFactor) return;
    _resolution = {std::ceil(width / factor), std::ceil(height / factor)};
    _content->resolution = _resolution;  // decoding shrinks the picture to this size
    _isThumbnail = true;
}

// A coarse screen cannot show several pixels per point: one is enough there, and saves memory.
static Size resolutionForScreen(Size pixels, Size points) {
    constexpr float minSharpness = 1.5f;
    const bool isScreenFine = screenSharpness() >= minSharpness;
    return isScreenFine ? pixels : points;
}

Texture* Texture::fromBytes(std::vector<std::uint8_t> file, std::string name) {
    const std::optional<Size> pixels = imageSizeInPixels(file);
    if (!pixels) return nullptr;
    // A picture for sharp screens has several pixels per point. In points, it has the same size on all screens.
    const Size points = imageSizeInPoints(file).value_or(*pixels);
    Texture* texture = make<Texture>(points);
    texture->_resolution = resolutionForScreen(*pixels, points);
    texture->_content.reset(new Content{std::move(file), std::move(name), texture->_resolution});
    // A player would notice if the first frame with this picture had to decode it. Tests and scripts without a window
    // only draw screenshots, and then decode what these show.
    if (isEveryFrameDrawn()) texture->decodeInBackground();
    return texture;
}

// Decodes the picture while a transition still covers the screen. Otherwise, the first frame of a new screen would have
// to decode all its pictures, and take long.
void Texture::decodeInBackground() {
    // Does not keep the picture alive: when the texture is deleted, or has moved it to the graphics card, `picture`
    // expires, and there is nothing left to do.
    const std::weak_ptr<Content> picture = _content;
    const auto upload = whileAlive(this, [this] { uploadContent(); });
    ++picturesToDecode;  // falls again when this one is decoded; the transition waits until it is 0
    // Begins in the next frame, as the present one needs the processor to build the screen.
    post([picture, upload] {
        if (picture.expired()) {  // the texture was drawn meanwhile, or is gone
            --picturesToDecode;
            return;
        }
        runInBackground([picture, upload] {
            if (auto content = picture.lock()) content->decode();
            post(upload);  // in the next frame, on the main thread: only that one can use GL
            --picturesToDecode;
        });
    });
}

Texture* Texture::fromPixels(int width, int height, std::vector<std::uint8_t> rgba) {
    if (width <= 0 || height <= 0 || rgba.size() != std::size_t{4} * width * height) return nullptr;
    Texture* texture = make<Texture>(Size{static_cast<float>(width), static_cast<float>(height)});
    texture->setPixels(std::move(rgba));
    return texture;
}

// Replaces the picture, such as by the next one of a film.
void Texture::setPixels(std::vector<std::uint8_t> rgba) {
    if (rgba.size() != byteCount()) return;
    premultiply(rgba);
    // _content has the pixels until the texture is next drawn: then they move to the graphics card. There, a phone may
    // destroy them while the game is in the background. So a small picture also keeps them in _copy. A large one does
    // not: backUpTexturesWithoutFile() gets them back when the game goes to the background.
    _content.reset(new Content{.file = {}, .name = {}, .resolution = _resolution, .pixels = std::move(rgba)});
    constexpr std::size_t maxCopy = 1 << 20;  // enough for texts; films and photos would take too much memory
    _copy = byteCount() <= maxCopy ? _content : nullptr;
    _path.clear();      // else the old pixels could be read from the file again
    _isOpaque = false;  // the new pixels may be transparent
    redrawView();
}

bool Texture::isOutdated() const { return !_path.empty() && _written != timeOf(_path); }

// Called whenever the texture is drawn. Its picture is on the graphics card (_gl), or still waits in the memory for its
// upload (_content). If it is in neither place, a phone has destroyed it while the game was in the background. Then it
// comes back from its file (_path) or, without a file, from a copy of its pixels (_copy).
unsigned Texture::glTextureId() {
    const bool wasLostWithContext = !_gl && !_content;
    if (wasLostWithContext && !_path.empty())
        _content.reset(new Content{/*file=*/{}, _path, _resolution});
    else if (wasLostWithContext)
        _content = _copy;  // a small picture without a file, such as that of a text, keeps a copy of its pixels
    uploadContent();
    return _gl;
}

// Moves the picture from the memory to the graphics card, unless it is there already. Called when a background thread
// has decoded the picture, or at the latest when it is drawn.
void Texture::uploadContent() {
    if (!_content || !hasGraphics()) return;
    const Pixels& pixels = _content->decode();
    const bool isDamaged = pixels.size() != byteCount();
    if (isDamaged) return;  // keeps _content: otherwise glTextureId() would read the file again in each frame
    upload(pixels.data());
    _isOpaque = _content->isOpaque;
    _content = nullptr;
}

// If `pixels` is null, the texture stays empty, for a RenderTarget.
void Texture::upload(const std::uint8_t* pixels) {
    const int width = static_cast<int>(_resolution.width), height = static_cast<int>(_resolution.height);
    const bool isNew = !_gl;
    if (isNew) _gl.make(glGenTextures);
    glBindTexture(GL_TEXTURE_2D, _gl);
    if (!isNew) {  // such as the next picture of a film
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        return;
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// GL can only read from a frame buffer, so this makes one of the texture.
Pixels Texture::download() {
    Pixels pixels(byteCount());
    if (!hasGraphics()) return pixels;
    GLName frameBuffer;
    frameBuffer.make(glGenFramebuffers);
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, glTextureId(), 0);
    glReadPixels(0, 0, static_cast<int>(_resolution.width), static_cast<int>(_resolution.height), GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.data());
    frameBuffer.remove(glDeleteFramebuffers);
    return pixels;
}

// Called when the game goes to the background, where a phone may destroy all pictures on the graphics card. Most of
// them can then be read from their files again. The others move back into the memory here: a film's, for example, or
// one whose file a download has replaced.
void Texture::backUpTexturesWithoutFile() {
    for (Texture* texture : allTextures) {
        const bool isUploaded = texture->_gl != 0;  // otherwise, the picture is still in the memory
        // A small picture without a file has a copy of its pixels. Others can be read again from their file, unless a
        // download has replaced it.
        const bool canBeRestored = texture->_copy || (!texture->_path.empty() && !texture->isOutdated());
        if (!isUploaded || canBeRestored) continue;
        // Like those of a new texture, the pixels now wait in _content until the texture is next drawn.
        texture->_content.reset(new Content{/*file=*/{}, /*name=*/{}, texture->_resolution, texture->download()});
        texture->_gl.remove(glDeleteTextures);
    }
}

bool arePicturesDecoded() { return picturesToDecode == 0; }

// ---- Frames ----

SpriteFrame frameOf(Texture* texture) {
    return texture ? frameOf(texture, {0, 0, texture->size().width, texture->size().height}) : SpriteFrame{};
}

SpriteFrame frameOf(Texture* texture, const Rect& area) {
    return {.texture = texture, .area = area, .size = {area.width, area.height}, .trimmedLeftBottom = {}};
}

Rect SpriteFrame::trimmedPictureArea(const Rect& whole) const {
    const float scaleX = whole.width / size.width, scaleY = whole.height / size.height;
    const Size upright = rotated ? Size{area.height, area.width} : Size{area.width, area.height};
    return {whole.x + trimmedLeftBottom.x * scaleX, whole.y + trimmedLeftBottom.y * scaleY, upright.width * scaleX,
            upright.height * scaleY};
}

// Tells GL which part of the texture to draw.
std::array<Vec2, 4> SpriteFrame::texCoords() const {
    const float scaleX = 1 / texture->size().width, scaleY = 1 / texture->size().height;
    const float left = area.x * scaleX, right = (area.x + area.width) * scaleX;
    const float top = area.y * scaleY, bottom = (area.y + area.height) * scaleY;  // y points down in a texture
    const Vec2 bottomLeft{left, bottom}, bottomRight{right, bottom}, topRight{right, top}, topLeft{left, top};
    // The corners in the order in which they are returned. In the texture, a rotated picture lies on its right side:
    //
    //      4--3          1----4
    //      |  |          |    |
    //      1--2          2----3
    //     upright       rotated
    if (rotated) return {topLeft, bottomLeft, bottomRight, topRight};
    return {bottomLeft, bottomRight, topRight, topLeft};
}

}  // namespace engine
