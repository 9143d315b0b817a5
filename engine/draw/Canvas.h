#pragma once
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Node3D;

struct Vertex {
    Vec2 place;  // in the node's own space
    Vec2 texel;  // 0 to 1, from the top left of the texture
    Color color;
    bool operator==(const Vertex&) const = default;
};

enum class Blend { Normal, Add };

// What nodes draw on. It records the geometry of one part of the world, which the Renderer later sends to the screen or
// a render target, so drawing on it needs no GL context. Consecutive shapes that share texture, material and clipping
// become one draw call, whatever their blend modes. An opaque picture that fills the canvas drops all shapes behind it.
class Canvas {
public:
    // An empty canvas for the area `world`; shapes outside it are dropped.
    explicit Canvas(const Rect& world = {}) { begin(world); }
    void begin(const Rect& world);

    // A picture stretched over `area`, a rectangle in the node's own space.
    void picture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                 bool flippedX = false);
    // Like picture(), but draws only the portion inside `part`, as for a half-full bar.
    void pictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                       Color tint, bool flippedX = false);
    void rectangle(const Rect& area, const Transform& toWorld, Color color);
    // Triangles of any kind; a null texture is plain white.
    void triangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Transform& toWorld = {}, Color tint = {}, Blend blend = Blend::Normal);

    // Restricts drawing to `area` until popClip(). Clips nest.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();
    // Null selects the default shader.
    void setMaterial(Material* material) { _material = material; }

    // The part of the world that is visible under the current clip, and whether `worldArea` overlaps it.
    const Rect& seenArea() const { return _clips.back().area; }
    bool sees(const Rect& worldArea) const;
    // Records a call of the node's draw3D() at this point of the drawing order.
    void solid(const Node3D* node) { _solids.push_back({node, _calls.size()}); }

    int drawCalls() const { return static_cast<int>(_calls.size()); }
    // Whether both have the same shapes, and so look the same unless a picture or material has changed. A canvas with
    // 3D nodes equals no other, since it does not record how they are turned.
    bool operator==(const Canvas& other) const;

private:
    friend class Renderer;

    // What pushClip() has left visible. A rectangle is enough for clips that are parallel to the axes. A rotated clip
    // also raises the value of all pixels inside it by one in GL's stencil buffer.
    struct Clip {
        Rect area;
        int stencil = 0;  // the value of the visible pixels: how many rotated clips there are
        bool operator==(const Clip&) const = default;
    };
    enum class Kind { Draw, RaiseStencil, LowerStencil };
    struct Call {
        Kind kind;
        RefPtr<Texture> texture;
        RefPtr<Material> material;
        Clip clip;
        std::size_t firstVertex, firstIndex, indexCount;  // indices count from firstVertex
        bool operator==(const Call&) const = default;
    };
    struct Solid {
        const Node3D* node;
        std::size_t callsBefore;
    };
    using Corners = std::array<Vec2, 4>;

    void quad(Kind kind, Texture* texture, const Corners& places, const Corners& texels, Color color);
    bool coversCanvas(const Corners& places, const Texture* texture, Color color) const;
    void smoothQuad(Texture* texture, const Corners& places, const Corners& texels, Color color);
    // Prepares for so many more vertices and indices, which the caller then adds: extends the last draw call if it
    // matches, or else begins another. Returns the index of the first new vertex in the call.
    std::uint16_t extendCall(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices);
    void clearShapes();

    Rect _world;
    std::vector<Vertex> _vertices;  // premultiplied colours; alpha 0 for additive blending
    std::vector<std::uint16_t> _indices;
    std::vector<Call> _calls;
    std::vector<Solid> _solids;
    std::vector<Clip> _clips;  // the last one is current
    std::vector<Corners> _rotatedClips;
    RefPtr<Material> _material;
};

}  // namespace engine
