#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include <functional>
#include <string>

namespace engine {

class Node;

// A picture that nodes are drawn into, whether they stand in a scene or not. Works without a display.
class RenderTarget : public Ref {
public:
    explicit RenderTarget(Size size, Color background = {0, 0, 0, 0});
    ~RenderTarget() override;
    bool init() override;
    Size size() const { return _size; }

    void clear(Color color);
    // Draws the subtree with `toTarget` in place of where it stands now.
    void draw(Node* node, const Transform& toTarget = {});
    SpriteFrame frame() const;  // what was drawn, for a Sprite

    // Saves into the writable folder as JPEG or, with alpha, as PNG, by the name's ending. `saved` comes on the main
    // thread once the file stands or has failed, with its full path.
    void save(const std::string& file, std::function<void(bool ok, const std::string& path)> saved = {});
    std::vector<std::uint8_t> pixels() const;  // RGBA from the top left

private:
    struct Surface;
    Size _size;
    Color _background;
    std::unique_ptr<Surface> _surface;
};

// The running scene as the player sees it.
void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> saved);

}  // namespace engine
