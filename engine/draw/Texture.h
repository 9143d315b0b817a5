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

// A picture that nodes share. Its size is known at once. Its pixels are decoded in the background, or at the latest
// when the picture is first drawn; after that, only the graphics card has them.
class Texture : public Ref {
public:
    // Reads a PNG or JPEG file. Returns null if the file is no picture, or too large. With `asThumbnail`, a large
    // picture has the same size(), but only the low resolution that a thumbnail needs.
    static Texture* fromFile(const std::string& path, bool asThumbnail = false);
    // `file` is the content of a PNG or JPEG file. The log calls the texture `name`.
    static Texture* fromBytes(std::vector<std::uint8_t> file, std::string name = "from memory");
    // The pixels are row by row from the top.
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);
    explicit Texture(Size size);  // shows nothing until setPixels() is called
    ~Texture() override;

    Size size() const { return _size; }              // in points
    Size resolution() const { return _resolution; }  // in pixels
    // A film does this for each picture. The new picture must have as many pixels as the old one.
    void setPixels(std::vector<std::uint8_t> rgba);
    bool isOutdated() const;                           // whether the file has changed since it was read
    bool isThumbnail() const { return _isThumbnail; }  // whether fromFile() has reduced the resolution
    // GL's number for the texture, which is uploaded if need be; 0 when the picture cannot be decoded. Its colours are
    // multiplied by their alpha.
    unsigned glTextureId();
    // Also false if this is unknown: only pictures from files are examined, when they are first drawn.
    bool isOpaque() const { return _isOpaque; }

    // Call this when the app goes to the background, as the phone may then destroy all textures on the graphics card.
    // Keeps a copy in memory of the pixels of each texture that cannot be read from a file again.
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
    std::string _path;                         // the picture's file; "" if it comes from memory
    std::filesystem::file_time_type _written;  // when the file was last changed
    std::shared_ptr<Content> _content;         // null once the picture is uploaded
    GLName _gl;
    bool _isOpaque = false;
    bool _isThumbnail = false;
};

// A picture: a whole texture, or one of the pictures in a sprite sheet. To save room, the pictures in a sheet are
// trimmed (their transparent edges are cut off), and some are rotated.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;               // where the trimmed picture is in the texture, in points from the top left
    bool rotated = false;    // whether the texture has the picture rotated by 90 degrees clockwise
    Size size;               // the size of the whole picture, with its transparent edges
    Vec2 trimmedLeftBottom;  // how much was trimmed on the left (x) and at the bottom (y)
    explicit operator bool() const { return texture; }

    // The part of `whole` in which the stored picture has to be drawn. `whole` is the area that the picture would fill
    // together with its transparent edges. Both are in the node's coordinates.
    Rect trimmedPictureArea(const Rect& whole) const;
    // The picture's corners in the texture, from 0 to 1: bottom left, bottom right, top right and top left.
    std::array<Vec2, 4> texCoords() const;
};
SpriteFrame frameOf(Texture* texture);
SpriteFrame frameOf(Texture* texture, const Rect& area);

// `name` is that of a picture in a loaded sprite sheet, or of a file. The picture stays in memory until
// dropUnusedPictures() removes it. An empty frame means that there is no such picture, which is logged once.
SpriteFrame loadPicture(const std::string& name);
SpriteFrame findFrame(const std::string& name);  // only in loaded sprite sheets; logs nothing
void loadSpriteSheet(const std::string& plist);  // loadPicture() then finds the pictures of the sheet
// While an object of this class exists, loadPicture() loads large picture files as thumbnails, which have a low
// resolution. Use it for the pictures of a long list, which could fill the memory otherwise.
struct ScopedThumbnailLoading {
    ScopedThumbnailLoading() { ++count; }
    ~ScopedThumbnailLoading() { --count; }
    static inline int count = 0;
};
void addPicture(const std::string& name, Texture* texture);  // loadPicture() then returns it
inline constexpr float maxUnusedPixels = 8 << 20;            // they take 32 MB
// Removes unused pictures from memory. Keeps those that were used last, as many as fit into `maxPixels`, since the next
// screen may show them.
void dropUnusedPictures(float maxPixels = maxUnusedPixels);
// If not, the first frame that shows them takes longer.
bool arePicturesDecoded();

}  // namespace engine
