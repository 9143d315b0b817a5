#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/draw/GLName.h"
#include <array>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// A picture that nodes share. Its size is known at once; its pixels are decoded in the background, or when it is first
// drawn. After that, only the graphics card has them.
class Texture : public Ref {
public:
    // Null unless it is a PNG or JPEG file, and not too large. `asThumbnail` lowers the resolution of a large picture,
    // but not its size().
    static Texture* fromFile(const std::string& path, bool asThumbnail = false);
    // The content of a PNG or JPEG file; `name` is for the log.
    static Texture* fromBytes(std::vector<std::uint8_t> file, std::string name = "from memory");
    // The first pixel is at the top left.
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);
    explicit Texture(Size size);  // shows nothing until setPixels() is called
    ~Texture() override;

    Size size() const { return _size; }              // in points
    Size resolution() const { return _resolution; }  // in pixels
    // There must be as many pixels as before.
    void setPixels(std::vector<std::uint8_t> rgba);
    bool isOutdated() const;                           // whether the file has changed since it was read
    bool isThumbnail() const { return _isThumbnail; }  // whether fromFile() has reduced the resolution
    // Uploads the texture if need be; 0 if its picture cannot be decoded. Its colours are multiplied by their alpha.
    unsigned glTextureId();
    // Known only of pictures from files, once they have been drawn; false for others.
    bool isOpaque() const { return _isOpaque; }

    static void backUpTexturesWithoutFile();

private:
    friend class RenderTarget;
    struct Content;
    void shrinkToThumbnail();
    void decodeInBackground();
    void uploadContent();
    void upload(const std::uint8_t* pixels);
    std::vector<std::uint8_t> download();
    std::size_t byteCount() const {
        return std::size_t{4} * static_cast<std::size_t>(_resolution.width * _resolution.height);
    }

    Size _size, _resolution = _size;
    std::string _path;  // "" if it comes from memory
    std::filesystem::file_time_type _written;
    std::shared_ptr<Content> _content;  // null once it is uploaded
    // The last pixels that setPixels() was given, unless they take much memory. When the graphics chip has failed, they
    // cannot be read back from it.
    std::shared_ptr<Content> _copy;
    GLName _gl;
    bool _isOpaque = false;
    bool _isThumbnail = false;
};

// A whole texture, or a picture in a sprite sheet. To save room, a sheet has its pictures trimmed (without their
// transparent edges), and some of them rotated.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;             // of the trimmed picture in the texture, in points from the top left
    bool rotated = false;  // in the texture, by 90 degrees clockwise
    Size size;             // with the transparent edges
    Vec2 trimmedLeftBottom;
    explicit operator bool() const { return texture; }

    // `whole` is the area of the picture with its transparent edges.
    Rect trimmedPictureArea(const Rect& whole) const;
    // Bottom left, bottom right, top right and top left, from 0 to 1.
    std::array<Vec2, 4> texCoords() const;
};
SpriteFrame frameOf(Texture* texture);
SpriteFrame frameOf(Texture* texture, const Rect& area);

// From a loaded sprite sheet, or a file. Empty if there is no such picture, which is logged once. A picture stays in
// memory until dropUnusedPictures() removes it.
SpriteFrame loadPicture(const std::string& name);
SpriteFrame findFrame(const std::string& name);  // only in loaded sprite sheets; logs nothing
void loadSpriteSheet(const std::string& plist);  // loadPicture() then finds its pictures
// While it exists, loadPicture() loads large files in a low resolution. For long lists, whose pictures could fill the
// memory otherwise.
struct ScopedThumbnailLoading {
    ScopedThumbnailLoading() { ++count; }
    ~ScopedThumbnailLoading() { --count; }
    static inline int count = 0;
};
void addPicture(const std::string& name, Texture* texture);  // loadPicture() then returns it
inline constexpr float maxUnusedPixels = 8 << 20;            // they take 32 MB
// Keeps those that were used last, as many as fit into `maxPixels`: the next screen may show them.
void dropUnusedPictures(float maxPixels = maxUnusedPixels);
// False while loaded pictures are still being decoded in the background. Showing them before that may make the screen
// stutter.
bool arePicturesDecoded();

}  // namespace engine
