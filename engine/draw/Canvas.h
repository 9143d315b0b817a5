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
    Vec2 texCoord;  // the point of the texture that is shown there: from {0, 0}, the top left, to {1, 1}
    Color color;
    bool operator==(const Vertex&) const = default;
};

enum class Blend { Normal, Add };

// Nodes draw on a canvas. It only records shapes, so this needs no GL context; the Renderer then draws them on the
// screen or in a render target. Consecutive shapes with the same texture, material and clipping become one draw call.
// An opaque picture that fills the canvas removes all shapes behind it.
class Canvas {
public:
    explicit Canvas(const Rect& world = {}) { beginDrawing(world); }
    // Removes all shapes. From now on, the canvas shows the area `world`, and ignores shapes outside it.
    void beginDrawing(const Rect& world);

    // Stretches a picture over `area`. Here and below, positions are in the node's own space, and `toWorld` is the
    // node's transform.
    void drawPicture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                     bool flippedX = false);
    // Like drawPicture(), but draws only what lies inside `part`, as for a bar that is half full.
    void drawPictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                           Color tint, bool flippedX = false);
    void drawRectangle(const Rect& area, const Transform& toWorld, Color color);
    // Every three indices name the vertices of a triangle. Without a texture, the triangles have plain colours.
    void drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Transform& toWorld = {}, Color tint = {}, Blend blend = Blend::Normal);

    // Clips all shapes to `area` until popClip() is called. An inner clip further restricts the outer one.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();  // ends the last pushClip()
    // Sets the shader program for the next shapes; null: the usual one.
    void setMaterial(Material* material) { _material = material; }

    // The part of the world in which shapes are drawn at present.
    const Rect& visibleArea() const { return _clips.back().area; }
    bool isVisible(const Rect& worldArea) const;  // whether any of it is in the visible area
    // Makes the Renderer call the node's draw3D() after the shapes that were drawn so far.
    void drawNode3D(const Node3D* node) { _solids.push_back({node, _calls.size()}); }

    int drawCalls() const { return static_cast<int>(_calls.size()); }
    // Whether both have the same shapes, and so look the same unless a picture or material has changed. A canvas with
    // 3D nodes equals no other, since it does not record how they are turned.
    bool operator==(const Canvas& other) const;

private:
    friend class Renderer;

    // What is visible after pushClip(). If the clip is parallel to the axes, that is a rectangle. A rotated clip needs
    // GL's stencil buffer, too: there, the value of each pixel is the number of rotated clips around it.
    struct Clip {
        Rect area;
        int stencil = 0;  // the number of rotated clips; only pixels with this value in the stencil buffer are drawn
        bool operator==(const Clip&) const = default;
    };
    enum class Kind { Draw, RaiseStencil, LowerStencil };
    struct Call {
        Kind kind;
        RefPtr<Texture> texture;
        RefPtr<Material> material;
        Clip clip;
        std::size_t firstVertex, firstIndex, indexCount;  // the call's values in _indices are counted from firstVertex
        bool operator==(const Call&) const = default;
    };
    struct Solid {
        const Node3D* node;
        std::size_t callsBefore;  // how many of _calls are drawn before the node
    };
    using Corners = std::array<Vec2, 4>;

    void addQuad(Kind kind, Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    bool coversCanvas(const Corners& corners, const Texture* texture, Color color) const;
    void addSmoothQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    std::uint16_t extendCall(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices);
    void clearShapes();  // for a picture that covers all of them

    Rect _world;
    std::vector<Vertex> _vertices;  // in the world; colours are multiplied by their alpha, which is 0 for Blend::Add
    std::vector<std::uint16_t> _indices;
    std::vector<Call> _calls;
    std::vector<Solid> _solids;
    std::vector<Clip> _clips;            // first that of the whole canvas, then one for each pushClip()
    std::vector<Corners> _rotatedClips;  // for popClip(), which has to reset the stencil buffer there
    RefPtr<Material> _material;
};

}  // namespace engine
