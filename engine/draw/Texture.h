#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <span>
#include <string>

namespace engine {

// A picture that nodes share. Its size is known at once; its pixels are decoded when they are first drawn, so a run
// without drawing never touches them.
class Texture : public Ref {
public:
    Texture();
    ~Texture() override;
    Size size() const { return _size; }

    // From memory: a PNG or JPEG file's bytes, or plain RGBA pixels from the top left. Null when they are no picture.
    static Texture* fromBytes(std::span<const std::uint8_t> file);
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);

    // The GL name, made on demand; 0 when the picture cannot be decoded.
    unsigned glName() const;

private:
    friend class TextureCache;
    friend class RenderTarget;
    struct Pixels;
    Size _size;
    mutable unsigned _gl = 0;
    mutable std::unique_ptr<Pixels> _pixels;
};

// A rectangle of a texture, in pixels from the top left: a whole picture or one out of a sheet.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;
    bool rotated = false;  // lies turned by 90 degrees in its sheet
    Vec2 offset;           // from the middle of the untrimmed picture
    Size size;             // of the untrimmed picture
    explicit operator bool() const { return texture; }
};

// Pictures by name, from the frames of the loaded sheets or from a file on the search paths. Shared for as long as
// somebody uses them; an unused one is dropped on request and loaded again by its name when it is asked for.
SpriteFrame loadPicture(const std::string& name);  // empty when there is none, which is logged once a name
SpriteFrame findFrame(const std::string& name);    // of a loaded sheet only; empty without a word
void loadSpriteSheet(const std::string& plist);
void addPicture(const std::string& name, Texture* texture);  // under a name of the code's own
void dropPicture(const std::string& name);
void dropUnusedPictures();

}  // namespace engine
