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
};

enum class Blend { Normal, Add };

// What nodes draw on. It notes what there is to see in one part of the world, and the screen or a render target shows
// all of it at once; so drawing on it needs no graphics. Neighbours that share texture, material and clipping go out in
// one draw call, however they blend.
class Canvas {
public:
    // An empty canvas for that part of the world; nothing outside it is kept.
    explicit Canvas(const Rect& world = {}) { begin(world); }
    void begin(const Rect& world);

    // A picture stretched over `area`, a rectangle in the node's own space.
    void picture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                 bool flippedX = false);
    // The same, but only what of it lies inside `part`, as in a bar that is half full.
    void pictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                       Color tint, bool flippedX = false);
    void rectangle(const Rect& area, const Transform& toWorld, Color color);
    // Triangles of any kind; a null texture is plain white.
    void triangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   const Transform& toWorld = {}, Color tint = {}, Blend blend = Blend::Normal);

    // Draws only inside the rectangle until the pop; they nest.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();
    // Null: the ordinary one.
    void setMaterial(Material* material) { _material = material; }

    // The part of the world that shows here, and whether any of an area lies in it.
    const Rect& seenArea() const { return _clips.back().area; }
    bool sees(const Rect& worldArea) const;
    // Has the node's draw3D() called once the 2D scene stands.
    void drawLater(const Node3D* node) { _solids.push_back(node); }

    int drawCalls() const { return static_cast<int>(_calls.size()); }

private:
    friend class Renderer;

    // `area` does for upright rectangles. Each turned one also raises the stencil by one where it lets things through.
    struct Clip {
        Rect area;
        int stencil = 0;
        bool operator==(const Clip&) const = default;
    };
    enum class Kind { Draw, RaiseStencil, LowerStencil };
    struct Call {
        Kind kind;
        RefPtr<Texture> texture;
        RefPtr<Material> material;
        Clip clip;
        std::size_t firstVertex, firstIndex, indexCount;  // indices count from firstVertex
    };
    using Corners = std::array<Vec2, 4>;

    void quad(Kind kind, Texture* texture, const Corners& places, const Corners& texels, Color color);
    void softQuad(Texture* texture, const Corners& places, const Corners& texels, Color color);
    // Room for more of them in a fitting draw call; answers what their indices start from.
    std::uint16_t extend(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices);

    Rect _world;
    std::vector<Vertex> _vertices;  // colours premultiplied; alpha 0 where light is added
    std::vector<std::uint16_t> _indices;
    std::vector<Call> _calls;
    std::vector<const Node3D*> _solids;
    std::vector<Clip> _clips;  // the last is in force
    std::vector<Corners> _turnedClips;
    RefPtr<Material> _material;
};

}  // namespace engine
