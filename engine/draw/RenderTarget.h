#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include <functional>
#include <string>

namespace engine {

class Node;

// A picture into which nodes are drawn, also without a scene or a window. Its size is rounded down to whole pixels, at
// most 4096 a side.
class RenderTarget : public Ref {
public:
    explicit RenderTarget(Size size, Color background = {0, 0, 0, 0});
    Size size() const { return _texture->size(); }

    void clear(Color color);
    // `toTarget` replaces the node's own position, scale and rotation. To keep these, pass node->toParent().
    void draw(Node* node, const Transform& toTarget = {});
    SpriteFrame frame() const { return frameOf(_texture); }

    // As PNG if the name ends in ".png", else as JPEG, without transparency. A relative path is in the writable folder.
    // `onSaved` is called on the main thread.
    void save(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved = {});
    std::vector<std::uint8_t> pixels() const;  // RGBA, from the top left

private:
    RefPtr<Texture> _texture;
};

// The parameters are those of RenderTarget::save().
void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved);

}  // namespace engine
