#pragma once
#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"
#include <functional>
#include <string>

namespace engine {

class Node;

// An off-screen picture that nodes are drawn into, whether or not they are in a scene. It works without a display. Its
// size is in whole pixels, at most 4096 a side.
class RenderTarget : public Ref {
public:
    explicit RenderTarget(Size size, Color background = {0, 0, 0, 0});
    Size size() const { return _texture->size(); }

    void clear(Color color);
    // Draws the subtree with `toTarget` instead of the node's own transform; pass node->toParent() to keep its position
    // in its parent.
    void draw(Node* node, const Transform& toTarget = {});
    SpriteFrame frame() const { return frameOf(_texture); }  // what was drawn, for a Sprite

    // Saves the picture in the writable folder, or under an absolute path, as JPEG or (with alpha) PNG, by the file's
    // extension. `onSaved` is called on the main thread with the outcome and the full path.
    void save(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved = {});
    std::vector<std::uint8_t> pixels() const;  // RGBA from the top left

private:
    RefPtr<Texture> _texture;
};

// Saves the running scene as the player sees it, like RenderTarget::save().
void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved);

}  // namespace engine
