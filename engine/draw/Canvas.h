#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <span>

namespace engine {

class Texture;
class Material;
struct SpriteFrame;

struct Vertex {
    Vec2 place;  // in the world
    Vec2 texel;  // 0 to 1, from the top left of the texture
    Color color;
};

enum class Blend { Normal, Add };

// What nodes draw on: the screen or a render target. Neighbours that share texture, blending and material go out in one
// draw call.
class Canvas {
public:
    virtual ~Canvas() = default;

    // A picture stretched over `area`, a rectangle in the node's own space.
    void picture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                 bool flippedX = false);
    void rectangle(const Rect& area, const Transform& toWorld, Color color);
    // Triangles of any kind; a null texture is plain white.
    virtual void triangles(const Texture* texture, std::span<const Vertex> vertices,
                           std::span<const std::uint16_t> indices, Blend blend = Blend::Normal) = 0;

    // Draws only inside the rectangle until the pop; they nest.
    virtual void pushClip(const Rect& area, const Transform& toWorld) = 0;
    virtual void popClip() = 0;
    // Null: the ordinary one.
    virtual void setMaterial(const Material* material) = 0;

    // Whether any of it would be seen.
    virtual bool sees(const Rect& worldArea) const = 0;
    // Runs once the 2D scene stands, with the camera of the dice set up.
    virtual void drawLater(class Node3D* node) = 0;
};

}  // namespace engine
