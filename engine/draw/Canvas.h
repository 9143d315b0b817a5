#pragma once
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

class Node3D;

struct Vertex {
    Vec2 position;
    Vec2 texCoord;  // {0, 0} is the texture's top left, {1, 1} its bottom right
    Color color;
    bool operator==(const Vertex&) const = default;
};

enum class Blend { Normal, Add };  // Add: brightens what is behind the shape, like light

// Records the shapes that nodes draw, which needs no GL context; a Renderer then draws them on the screen or in a
// render target. Consecutive shapes with the same texture, material and clipping become one draw call.
class Canvas {
public:
    explicit Canvas(const Rect& world = {}) { beginDrawing(world); }
    void beginDrawing(const Rect& world);  // removes all shapes, and shows this area from now on

    // Stretches the picture over `area`. In all these functions, positions are in the node's own space.
    void drawPicture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                     bool flippedX = false);
    // For example, only the filled half of a bar.
    void drawPictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                           Color tint, bool flippedX = false);
    void drawRectangle(const Rect& area, const Transform& toWorld, Color color);
    // Three indices per triangle. `texture` may be null.
    void drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Transform& toWorld = {}, Color tint = {}, Blend blend = Blend::Normal);

    // An inner clip further restricts the outer one.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();
    // For the next shapes; null: the usual shader program.
    void setMaterial(Material* material) { _material = material; }

    // The part of the world that is inside all present clips. A rotated clip counts as the upright rectangle around it.
    const Rect& visibleArea() const { return _clips.back().area; }
    bool isVisible(const Rect& worldArea) const;  // true also if only a part of it is visible
    // The Renderer calls its draw3D() after the shapes that were drawn so far.
    void drawNode3D(const Node3D* node) { _nodes3D.push_back({node, _calls.size()}); }

    int drawCalls() const { return static_cast<int>(_calls.size()); }
    // Equal canvases look the same, unless a picture or material has changed. One with 3D nodes equals no other, since
    // it does not record how they are turned.
    bool operator==(const Canvas& other) const;

private:
    friend class Renderer;

    struct Clip {
        Rect area;
        // The number of rotated clips. GL's stencil buffer counts for each pixel how many of them it is in: a pixel
        // with this number is inside all of them.
        int stencil = 0;
        bool operator==(const Clip&) const = default;
    };
    // Only Draw changes visible pixels. The others begin and end a rotated clip.
    enum class Kind { Draw, RaiseStencil, LowerStencil };
    struct Call {
        Kind kind;
        RefPtr<Texture> texture;
        RefPtr<Material> material;
        Clip clip;
        std::size_t firstVertex, firstIndex, indexCount;  // the indices are relative to firstVertex
        bool operator==(const Call&) const = default;
    };
    struct Node3DEntry {
        const Node3D* node;
        std::size_t callsBefore;  // how many of _calls are drawn before the node
    };
    using Corners = std::array<Vec2, 4>;  // bottom left, bottom right, top right, top left

    // Some of these functions are `inline`: otherwise, adding a picture would take a tenth longer.

    void drawQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    bool hidesAllShapes(const Corners& corners, const Texture* texture, Color color) const;
    // These two need a colour that is multiplied by its alpha.
    inline void addQuad(Kind kind, Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    void addAntialiasedQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    std::uint16_t beginShape(Kind kind, Texture* texture, std::size_t vertexCount);
    inline bool canExtendLastDrawCall(Kind kind, const Texture* texture, std::size_t vertexCount) const;
    inline void addTriangles(std::uint16_t firstVertex, std::span<const std::uint16_t> indices);
    void removeAllShapes();

    Rect _world;
    // In world coordinates, with colours multiplied by their alpha.
    std::vector<Vertex> _vertices;
    std::vector<std::uint16_t> _indices;
    std::vector<Call> _calls;
    std::vector<Node3DEntry> _nodes3D;
    std::vector<Clip> _clips;            // the first is the whole canvas
    std::vector<Corners> _rotatedClips;  // where popClip() resets the stencil buffer
    RefPtr<Material> _material;
};

}  // namespace engine
