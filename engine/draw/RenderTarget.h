#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include <functional>
#include <string>

namespace engine {

class Node;

// A picture that nodes are drawn into, whether they stand in a scene or not. Works without a display. Its size is in
// whole pixels, at most 4096 a side.
class RenderTarget : public Ref {
public:
    explicit RenderTarget(Size size, Color background = {0, 0, 0, 0});
    ~RenderTarget() override;
    Size size() const { return _texture->size(); }

    void clear(Color color);
    // Draws the subtree with `toTarget` in place of where it stands now; node->toParent() leaves it at its place in its
    // parent.
    void draw(Node* node, const Transform& toTarget = {});
    SpriteFrame frame() const { return frameOf(_texture); }  // what was drawn, for a Sprite

    // Saves into the writable folder, or under a full path, as JPEG or, with alpha, as PNG, by the name's ending.
    // `saved` comes on the main thread once the file stands or has failed, with its full path.
    void save(const std::string& file, std::function<void(bool ok, const std::string& path)> saved = {});
    std::vector<std::uint8_t> pixels() const;  // RGBA from the top left

private:
    std::vector<std::uint8_t> premultipliedPixels() const;

    RefPtr<Texture> _texture;
    unsigned _frameBuffer = 0, _depthAndStencil = 0;  // 0 on a machine without graphics
};

// The running scene as the player sees it, saved in the same way.
void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> saved);

}  // namespace engine
