#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include <functional>
#include <string>

namespace engine {

class Node;

// A picture into which nodes are drawn; they need not be in a scene. It works without a window. Its size is rounded
// down to whole pixels, at most 4096 a side.
class RenderTarget : public Ref {
public:
    // The picture is transparent, unless there is a background.
    explicit RenderTarget(Size size, Color background = {0, 0, 0, 0});
    Size size() const { return _texture->size(); }

    void clear(Color color);
    // `toTarget` replaces the node's own position, scale and rotation; with node->toParent(), the node is drawn where
    // it is in its parent.
    void draw(Node* node, const Transform& toTarget = {});
    SpriteFrame frame() const { return frameOf(_texture); }  // to be shown by a Sprite

    // Saves the picture as PNG if the file's name ends in ".png", else as JPEG, which has no transparency. A relative
    // path is in the writable folder. Then calls `onSaved` on the main thread; `ok` is false if saving has failed.
    void save(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved = {});
    std::vector<std::uint8_t> pixels() const;  // RGBA, row by row from the top left

private:
    RefPtr<Texture> _texture;
};

// The parameters are those of RenderTarget::save().
void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved);

}  // namespace engine
