#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// A picture that nodes share. Its size is known at once; its pixels are decoded in the background, or at the latest
// when they are first drawn. A run without drawing never touches them.
class Texture : public Ref {
public:
    // Creates a texture from the bytes of a PNG or JPEG file, or from RGBA pixels starting at the top left. Returns
    // null when the data is not a picture or is too large. `name` is for the log.
    static Texture* fromBytes(std::vector<std::uint8_t> file, std::string name = "from memory");
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);
    explicit Texture(Size size) : _size(size) {}  // still without content
    ~Texture() override;

    Size size() const { return _size; }
    // Replaces the pixels with others of the same size, as a film does.
    void setPixels(std::vector<std::uint8_t> rgba);
    // The GL name, made on demand; 0 when the picture cannot be decoded. Its colours are premultiplied by their alpha.
    unsigned glName();

private:
    friend class RenderTarget;
    struct Content;
    void upload(const std::uint8_t* pixels);

    Size _size;
    std::shared_ptr<Content> _content;  // null once it lies on the graphics card
    unsigned _gl = 0;
};

// A rectangle of a texture, in pixels from the top left: a whole picture or one out of a sheet.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;             // the rectangle in the sheet
    bool rotated = false;  // stored rotated 90 degrees clockwise
    Vec2 offset;           // from the middle of the untrimmed picture, y up
    Size size;             // the size of the untrimmed picture
    explicit operator bool() const { return texture; }

    // The rectangle that a trimmed picture covers when the untrimmed one fills `area`.
    Rect placedIn(const Rect& area) const;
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
void addPicture(const std::string& name, Texture* texture);  // cannot be reloaded once it is dropped
void dropUnusedPictures();

}  // namespace engine
