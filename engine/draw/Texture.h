#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

// A picture that nodes share. Its size is known at once; its pixels are decoded when they are first drawn, so a run
// without drawing never touches them.
class Texture : public Ref {
public:
    // From memory: a PNG or JPEG file's bytes, or plain RGBA pixels from the top left. Null when they are no picture,
    // or one too large to hold. The name is for the log.
    static Texture* fromBytes(std::vector<std::uint8_t> file, std::string name = "from memory");
    static Texture* fromPixels(int width, int height, std::vector<std::uint8_t> rgba);
    explicit Texture(Size size) : _size(size) {}  // still without content
    ~Texture() override;

    Size size() const { return _size; }
    // New content of the same size, as in a film.
    void setPixels(std::vector<std::uint8_t> rgba);
    // The GL name, made on demand; 0 when the picture cannot be decoded. Its colours are premultiplied by their alpha.
    unsigned glName();

private:
    friend class RenderTarget;
    void upload(const std::uint8_t* pixels);

    Size _size;
    std::string _name;
    std::vector<std::uint8_t> _file, _pixels;  // what still has to go to GL: one of them, or none
    unsigned _gl = 0;
};

// A rectangle of a texture, in pixels from the top left: a whole picture or one out of a sheet.
struct SpriteFrame {
    RefPtr<Texture> texture;
    Rect area;             // as it lies in the sheet
    bool rotated = false;  // lies turned clockwise by 90 degrees
    Vec2 offset;           // from the middle of the untrimmed picture, y up
    Size size;             // of the untrimmed picture
    explicit operator bool() const { return texture; }

    // Where what is left of a trimmed picture lies when the untrimmed one fills `area`.
    Rect placedIn(const Rect& area) const;
    // Where its corners lie in the texture, from 0 to 1: bottom left, bottom right, top right, top left.
    std::array<Vec2, 4> texels() const;
};
// All of a texture, or a rectangle of it.
SpriteFrame frameOf(Texture* texture);
SpriteFrame frameOf(Texture* texture, const Rect& area);

// Pictures by name, from the frames of the loaded sheets or from a file on the search paths. Shared for as long as
// somebody uses them; an unused one is dropped on request and loaded again by its name when it is asked for.
SpriteFrame loadPicture(const std::string& name);  // empty when there is none, which is logged once a name
SpriteFrame findFrame(const std::string& name);    // of a loaded sheet only; empty without a word
void loadSpriteSheet(const std::string& plist);
void addPicture(const std::string& name, Texture* texture);  // of the code's own; once dropped, it is gone
void dropPicture(const std::string& name);
void dropUnusedPictures();

}  // namespace engine
