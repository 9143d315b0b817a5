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

// A picture that nodes share. Its size is known at once; its pixels are decoded in the background, or at the latest
// when they are first drawn. A run without drawing never touches them. Once drawn, they lie on the graphics card alone.
class Texture : public Ref {
public:
    // Creates a texture from a PNG or JPEG file, from the bytes of one, or from RGBA pixels starting at the top left.
    // Returns null when the data is not a picture or is too large. `name` is for the log. With `isForList`, a large
    // picture keeps its size(), but only the low resolution that lists show.
    static Texture* fromFile(const std::string& path, bool isForList = false);
    static Texture* fromBytes(std::vector<std::uint8_t> file, std::string name = "from memory");
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);
    explicit Texture(Size size);  // without content yet
    ~Texture() override;

    Size size() const { return _size; }              // in points
    Size resolution() const { return _resolution; }  // the pixels that it has in memory
    // Replaces the pixels with others of the same size, as a film does.
    void setPixels(std::vector<std::uint8_t> rgba);
    bool isOutdated() const;  // whether its file has changed since it was read
    // The GL name, made on demand; 0 when the picture cannot be decoded. Its colours are premultiplied by their alpha.
    unsigned glName();
    // Whether no pixel is transparent. False as long as that is not known: it is known for a picture from a file, once
    // it was drawn.
    bool isOpaque() const { return _isOpaque; }

    // Moves the textures that cannot be read from a file again back to memory, until they are next drawn: a phone may
    // destroy the GL context while another app is in front.
    static void saveAll();

private:
    friend class RenderTarget;
    struct Content;
    void reduceForList();
    void decodeInBackground();
    void upload(const std::uint8_t* pixels);
    std::vector<std::uint8_t> download();
    std::size_t byteCount() const {
        return std::size_t{4} * static_cast<std::size_t>(_resolution.width * _resolution.height);
    }

    Size _size, _resolution = _size;
    std::string _path;                         // the file to read it from again, if any
    std::filesystem::file_time_type _written;  // when that file was last changed
    std::shared_ptr<Content> _content;         // null once it is uploaded
    GLName _gl;
    bool _isOpaque = false;
};

// A rectangle of a texture, in points from the top left: a whole picture or one out of a sheet.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;             // the rectangle in the sheet
    bool rotated = false;  // stored rotated 90 degrees clockwise
    Vec2 offset;           // from the middle of the untrimmed picture, y up
    Size size;             // the size of the untrimmed picture
    explicit operator bool() const { return texture; }

    // The rectangle that the trimmed picture covers when the untrimmed one would fill `untrimmed`.
    Rect placedIn(const Rect& untrimmed) const;
    // The texture coordinates of the corners, 0 to 1: bottom left, bottom right, top right, top left.
    std::array<Vec2, 4> texels() const;
};
// All of a texture, or a rectangle of it.
SpriteFrame frameOf(Texture* texture);
SpriteFrame frameOf(Texture* texture, const Rect& area);

// The picture cache. A name is a frame of a loaded sprite sheet or a file on the search paths. A picture stays cached
// until it is dropped, and is loaded again the next time it is asked for.
SpriteFrame loadPicture(const std::string& name);  // empty when missing, which is logged once per name
SpriteFrame findFrame(const std::string& name);    // looks only in loaded sheets; empty when missing, not logged
void loadSpriteSheet(const std::string& plist);
// While an object of this class exists, loadPicture() loads large pictures only in the low resolution that lists show
// (see Texture::fromFile()). Sprite sheets keep their resolution, as other screens show them, too.
struct PicturesForList {
    PicturesForList() { ++living; }
    ~PicturesForList() { --living; }
    static inline int living = 0;
};
void addPicture(const std::string& name, Texture* texture);  // cannot be reloaded once it is dropped
// Drops unused pictures, except for the latest, up to `maxPixels`: the next screen may need those again.
inline constexpr float maxUnusedPixels = 8 << 20;  // 32 MB
void dropUnusedPictures(float maxPixels = maxUnusedPixels);
// Whether all loaded pictures are decoded. The first frame that shows one has to wait until it is.
bool arePicturesDecoded();

}  // namespace engine
