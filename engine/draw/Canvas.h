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
    Vec2 texCoord;  // the point of the texture that is shown at `position`: {0, 0} is its top left
    Color color;
    bool operator==(const Vertex&) const = default;
};

enum class Blend { Normal, Add };  // Add: adds the shape's colours to those behind the shape, like light

// Nodes draw on a canvas. A canvas only records shapes, so drawing on it needs no GL context. The Renderer then draws
// the shapes on the screen or in a render target. Consecutive shapes with the same texture, material and clipping
// become one draw call. An opaque picture that fills the canvas removes all shapes behind it.
class Canvas {
public:
    explicit Canvas(const Rect& world = {}) { beginDrawing(world); }
    void beginDrawing(const Rect& world);  // removes all shapes; from now on, shows this area of the world

    // Stretches a picture over `area`, and mirrors it if `flippedX` is true. In all these functions, positions are in
    // the node's own space, and `toWorld` is the node's transform.
    void drawPicture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                     bool flippedX = false);
    // Draws only what lies inside `part`, as for a bar that is half full.
    void drawPictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                           Color tint, bool flippedX = false);
    void drawRectangle(const Rect& area, const Transform& toWorld, Color color);
    // Every three indices name the vertices of one triangle. Without a texture, the triangles have plain colours.
    void drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Transform& toWorld = {}, Color tint = {}, Blend blend = Blend::Normal);

    // Between pushClip() and popClip(), all shapes are clipped. An inner clip further restricts the outer one.
    void pushClip(const Rect& area, const Transform& toWorld);
    void popClip();
    // The shader program for the next shapes; null: the ordinary program.
    void setMaterial(Material* material) { _material = material; }

    // The part of the world inside all present clips. Of a rotated clip, the upright rectangle around it counts.
    const Rect& visibleArea() const { return _clips.back().area; }
    bool isVisible(const Rect& worldArea) const;  // whether any part of it is inside visibleArea()
    // Makes the Renderer call the node's draw3D() after the shapes that were drawn so far.
    void drawNode3D(const Node3D* node) { _nodes3D.push_back({node, _calls.size()}); }

    int drawCalls() const { return static_cast<int>(_calls.size()); }  // that GL will need
    // Whether both canvases have the same shapes, and so look the same unless a picture or material has changed. A
    // canvas with 3D nodes equals no other, since a canvas does not record how its 3D nodes are turned.
    bool operator==(const Canvas& other) const;

private:
    friend class Renderer;

    // The area to which shapes are clipped after pushClip(). A rotated clip also needs GL's stencil buffer, which
    // counts for each pixel how many rotated clips the pixel is in.
    struct Clip {
        Rect area;
        // How many rotated clips there are at present. Only pixels with this value in the stencil buffer are inside all
        // of them.
        int stencil = 0;
        bool operator==(const Clip&) const = default;
    };
    // What a draw call changes: visible pixels, or the stencil buffer when a rotated clip begins or ends.
    enum class Kind { Draw, RaiseStencil, LowerStencil };
    struct Call {
        Kind kind;
        RefPtr<Texture> texture;
        RefPtr<Material> material;
        Clip clip;
        std::size_t firstVertex, firstIndex, indexCount;  // the indices are relative to firstVertex
        bool operator==(const Call&) const = default;
    };
    // It draws itself between two of the draw calls.
    struct Node3DEntry {
        const Node3D* node;
        std::size_t callsBefore;  // how many of _calls are drawn before the node
    };
    using Corners = std::array<Vec2, 4>;  // bottom left, bottom right, top right, top left

    // Three of these functions are `inline`: without that, adding a picture would take a tenth longer.

    void drawQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    bool hidesAllShapes(const Corners& corners, const Texture* texture, Color color) const;
    // This function and the next one need a colour that is multiplied by its alpha.
    inline void addQuad(Kind kind, Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    void addAntialiasedQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color);
    std::uint16_t beginShape(Kind kind, Texture* texture, std::size_t vertexCount);
    inline bool canExtendLastDrawCall(Kind kind, const Texture* texture, std::size_t vertexCount) const;
    inline void addTriangles(std::uint16_t firstVertex, std::span<const std::uint16_t> indices);
    void removeAllShapes();

    Rect _world;
    // Positions are in world coordinates. Colours are multiplied by their alpha. For Blend::Add, the alpha is then set
    // to 0, which makes GL add the colour to what is behind it.
    std::vector<Vertex> _vertices;
    std::vector<std::uint16_t> _indices;
    std::vector<Call> _calls;
    std::vector<Node3DEntry> _nodes3D;
    std::vector<Clip> _clips;            // the first is the whole canvas; each pushClip() adds a clip
    std::vector<Corners> _rotatedClips;  // the corners of each rotated clip: popClip() resets the stencil buffer there
    RefPtr<Material> _material;
};

}  // namespace engine
