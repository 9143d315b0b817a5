#include "engine/draw/Canvas.h"
#include <algorithm>
#include <limits>

namespace engine {

namespace {

constexpr Rect nowhere{std::numeric_limits<float>::infinity(), std::numeric_limits<float>::infinity(), 0, 0};

Rect intersection(const Rect& a, const Rect& b) {
    float left = std::max(a.x, b.x), right = std::min(a.right(), b.right());
    float bottom = std::max(a.y, b.y), top = std::min(a.top(), b.top());
    return left < right && bottom < top ? Rect{left, bottom, right - left, top - bottom} : nowhere;
}

bool contains(const Rect& outer, const Rect& inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.right() >= inner.right() && outer.top() >= inner.top();
}

std::array<Vec2, 4> cornersOf(const Rect& r, const Transform& t) {
    Vec2 origin = t.apply(Vec2{r.x, r.y});
    Vec2 along{t.a * r.width, t.b * r.width}, up{t.c * r.height, t.d * r.height};
    return {origin, origin + along, origin + along + up, origin + up};
}

Rect boundsOf(std::span<const Vertex> vertices) {
    Vec2 min = vertices[0].position, max = min;
    for (const Vertex& vertex : vertices) {
        min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
        max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Rect boundsOf(const std::array<Vec2, 4>& p) {
    float left = std::min(std::min(p[0].x, p[1].x), std::min(p[2].x, p[3].x));
    float right = std::max(std::max(p[0].x, p[1].x), std::max(p[2].x, p[3].x));
    float bottom = std::min(std::min(p[0].y, p[1].y), std::min(p[2].y, p[3].y));
    float top = std::max(std::max(p[0].y, p[1].y), std::max(p[2].y, p[3].y));
    return {left, bottom, right - left, top - bottom};
}

bool isAxisAligned(const std::array<Vec2, 4>& corners) {
    constexpr float tolerance = 0.01f;
    const Vec2 right = corners[1] - corners[0], up = corners[3] - corners[0];
    const bool isUpright = std::abs(right.y) + std::abs(up.x) < tolerance;
    const bool isOnItsSide = std::abs(right.x) + std::abs(up.y) < tolerance;
    return isUpright || isOnItsSide;
}

// Long slanted edges would look like stairs. Small pictures stay as they are: there may be thousands of them, and soft
// edges need ten triangles instead of two.
bool needsAntialiasing(const std::array<Vec2, 4>& corners) {
    constexpr float minLength = 48;
    if (isAxisAligned(corners)) return false;
    const float width = (corners[1] - corners[0]).length(), height = (corners[3] - corners[0]).length();
    return std::max(width, height) >= minLength;
}

// Where a picture is drawn, without the transparent edges, which sprite sheets do not store.
struct PlacedFrame {
    Rect area;
    std::array<Vec2, 4> texCoords;

    // `part` lies inside the area.
    std::array<Vec2, 4> texCoordsOf(const Rect& part) const {
        const auto& [bottomLeft, bottomRight, topRight, topLeft] = texCoords;
        // The steps to the next point on the right, and to the next one above, in texture coordinates.
        const Vec2 right = (bottomRight - bottomLeft) / area.width, up = (topLeft - bottomLeft) / area.height;
        const Vec2 start = right * (part.x - area.x) + up * (part.y - area.y) + bottomLeft;
        const Vec2 toRight = right * part.width, toTop = up * part.height;
        return {start, start + toRight, start + toRight + toTop, start + toTop};
    }
};

// Finds where to draw a picture from a sprite sheet, which leaves out its transparent edges. `area` is the place of the
// whole picture, with these edges.
PlacedFrame placeFrame(const SpriteFrame& frame, const Rect& area, bool flippedX) {
    PlacedFrame placed{frame.trimmedPictureArea(area), frame.texCoords()};
    if (!flippedX) return placed;
    // Flipping moves the transparent edge from the right side to the left.
    const float rightEdgeWidth = area.right() - placed.area.right();
    placed.area.x = area.x + rightEdgeWidth;
    auto& [bottomLeft, bottomRight, topRight, topLeft] = placed.texCoords;
    std::swap(bottomLeft, bottomRight);
    std::swap(topLeft, topRight);
    return placed;
}

// Moves the corners inwards by these shares of the width and the height, or outwards if they are negative.
std::array<Vec2, 4> inset(const std::array<Vec2, 4>& quad, float x, float y) {
    const auto& [bottomLeft, bottomRight, topRight, topLeft] = quad;
    const Vec2 right = (bottomRight - bottomLeft) * x, up = (topLeft - bottomLeft) * y;
    return {bottomLeft + (right + up), bottomRight + (up - right), topRight - (right + up), topLeft + (right - up)};
}

Color premultiply(Color c) {
    auto timesAlpha = [&](int channel) { return static_cast<std::uint8_t>((channel * c.a + 127) / 255); };
    return {timesAlpha(c.r), timesAlpha(c.g), timesAlpha(c.b), c.a};
}

}  // namespace

void Canvas::beginDrawing(const Rect& world) {
    _world = world;
    removeAllShapes();
    _rotatedClips.clear();
    _clips.assign(1, {intersection(world, world)});
    _material = nullptr;
}

void Canvas::removeAllShapes() {
    _vertices.clear();
    _indices.clear();
    _calls.clear();
    _nodes3D.clear();
}

bool Canvas::isVisible(const Rect& area) const {
    const Rect& clip = _clips.back().area;
    return area.x < clip.right() && clip.x < area.right() && area.y < clip.top() && clip.y < area.top();
}

bool Canvas::operator==(const Canvas& other) const {
    return _nodes3D.empty() && other._nodes3D.empty() && _world == other._world && _calls == other._calls &&
           _indices == other._indices && _vertices == other._vertices;
}

// ---- Shapes ----

void Canvas::drawPicture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                         bool flippedX) {
    if (!frame || tint.a == 0) return;
    const PlacedFrame placed = placeFrame(frame, area, flippedX);
    drawQuad(frame.texture, cornersOf(placed.area, toWorld), placed.texCoords, tint);
}

void Canvas::drawPictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                               Color tint, bool flippedX) {
    if (!frame || tint.a == 0) return;
    const PlacedFrame whole = placeFrame(frame, area, flippedX);
    const Rect shown = intersection(whole.area, part);
    if (shown != nowhere) drawQuad(frame.texture, cornersOf(shown, toWorld), whole.texCoordsOf(shown), tint);
}

void Canvas::drawRectangle(const Rect& area, const Transform& toWorld, Color color) {
    if (color.a != 0) drawQuad(/*texture=*/nullptr, cornersOf(area, toWorld), /*texCoords=*/{}, color);
}

// Draws a picture or, without a texture, a rectangle in one colour.
void Canvas::drawQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color) {
    if (!isVisible(boundsOf(corners))) return;
    const Color premultiplied = premultiply(color);
    // A background, for example, fills the whole screen, and hides all shapes before it: they need not be drawn.
    if (hidesAllShapes(corners, texture, premultiplied)) removeAllShapes();
    if (needsAntialiasing(corners))
        addAntialiasedQuad(texture, corners, texCoords, premultiplied);
    else
        addQuad(Kind::Draw, texture, corners, texCoords, premultiplied);
}

bool Canvas::hidesAllShapes(const Corners& corners, const Texture* texture, Color color) const {
    const bool isOpaque = color.a == 255 && !_material && (!texture || texture->isOpaque());
    if (!isOpaque) return false;
    const bool isClipped = _clips.back() != _clips.front();
    return !isClipped && isAxisAligned(corners) && contains(boundsOf(corners), _world);
}

void Canvas::addQuad(Kind kind, Texture* texture, const Corners& corners, const Corners& texCoords, Color color) {
    const std::uint16_t firstVertex = beginShape(kind, texture, corners.size());
    for (std::size_t i = 0; i < corners.size(); ++i) _vertices.push_back({corners[i], texCoords[i], color});
    static constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
    addTriangles(firstVertex, triangles);
}

// Draws a rotated picture, whose slanted edges would otherwise look like stairs. They fade out over one point, from an
// inner rectangle to a transparent outer one. These are the numbers of the vertices:
//     7-----------5
//     | 6-------4 |
//     | |       | |
//     | 0-------2 |
//     1-----------3
void Canvas::addAntialiasedQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color) {
    const float width = corners[0].distance(corners[1]), height = corners[0].distance(corners[3]);
    // The inner rectangle is half a point smaller on each side, the outer one half a point larger. inset() needs this
    // as a share of the width and of the height: at most half, else the inner rectangle would be turned inside out.
    const float shareX = 0.5f / std::max(width, 1.f), shareY = 0.5f / std::max(height, 1.f);
    const Corners inner = inset(corners, shareX, shareY), outer = inset(corners, -shareX, -shareY);
    const Corners innerTexCoords = inset(texCoords, shareX, shareY);
    constexpr Color transparent{0, 0, 0, 0};
    const std::uint16_t firstVertex = beginShape(Kind::Draw, texture, inner.size() + outer.size());
    // Adds the vertices in pairs, inner and outer: first 0 and 1 at the bottom left, then counterclockwise.
    for (std::size_t i = 0; i < corners.size(); ++i) {
        _vertices.push_back({inner[i], innerTexCoords[i], color});
        // The outer edge shows the same part of the texture as the picture's corners: beyond them, a sprite sheet may
        // have another picture.
        _vertices.push_back({outer[i], texCoords[i], transparent});
    }
    // Each of these rows has two triangles, with the numbers of their vertices in the drawing above.
    static constexpr std::uint16_t triangles[] = {0, 2, 4, 0, 4, 6,   // the inner part
                                                  0, 1, 2, 2, 1, 3,   // the lower edge
                                                  2, 3, 4, 4, 3, 5,   // the right edge
                                                  4, 5, 6, 6, 5, 7,   // the upper edge
                                                  6, 7, 0, 0, 7, 1};  // the left edge
    addTriangles(firstVertex, triangles);
}

void Canvas::drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                           const Transform& toWorld, Color tint, Blend blend) {
    if (vertices.empty() || tint.a == 0 || !isVisible(toWorld.apply(boundsOf(vertices)))) return;
    const std::uint16_t firstVertex = beginShape(Kind::Draw, texture, vertices.size());
    for (const Vertex& vertex : vertices) {
        Color color = premultiply(vertex.color * tint);
        // With alpha 0, GL adds the colour to those behind the shape, and hides nothing.
        if (blend == Blend::Add) color.a = 0;
        _vertices.push_back({toWorld.apply(vertex.position), vertex.texCoord, color});
    }
    addTriangles(firstVertex, indices);
}

// Joins the last draw call if possible, since GL is faster with few. Returns the index of the shape's first vertex in
// the call.
std::uint16_t Canvas::beginShape(Kind kind, Texture* texture, std::size_t vertexCount) {
    if (!canExtendLastDrawCall(kind, texture, vertexCount))
        _calls.push_back({kind, texture, _material, _clips.back(), _vertices.size(), _indices.size(),
                          /*indexCount=*/0});
    return static_cast<std::uint16_t>(_vertices.size() - _calls.back().firstVertex);
}

bool Canvas::canExtendLastDrawCall(Kind kind, const Texture* texture, std::size_t vertexCount) const {
    if (_calls.empty()) return false;
    const Call& last = _calls.back();
    const bool isAfterNode3D = !_nodes3D.empty() && _nodes3D.back().callsBefore == _calls.size();
    if (isAfterNode3D) return false;  // the 3D node comes between the last draw call and this shape
    // Changes of the stencil buffer need draw calls of their own.
    if (kind != Kind::Draw || last.kind != Kind::Draw) return false;
    if (last.texture != texture || last.material != _material || last.clip != _clips.back()) return false;
    constexpr std::size_t maxVertices = 65536;  // a 16-bit index cannot count further
    return _vertices.size() - last.firstVertex + vertexCount <= maxVertices;
}

void Canvas::addTriangles(std::uint16_t firstVertex, std::span<const std::uint16_t> indices) {
    for (std::uint16_t index : indices) _indices.push_back(static_cast<std::uint16_t>(firstVertex + index));
    _calls.back().indexCount += indices.size();
}

// ---- Clipping ----

// Until popClip(), shapes are only visible inside `area`, like the rows of a scrolling list.
void Canvas::pushClip(const Rect& area, const Transform& toWorld) {
    const Clip outer = _clips.back();
    const Corners corners = cornersOf(area, toWorld);
    Clip inner{intersection(outer.area, boundsOf(corners)), outer.stencil};
    const bool isRotated = !isAxisAligned(corners), isAnyVisible = inner.area != nowhere;
    // GL itself clips only to upright rectangles. For rotated ones, its stencil buffer counts how many of them each
    // pixel is in. GL then draws only where that number is `inner.stencil`: inside all of them.
    if (isRotated && isAnyVisible) {
        addQuad(Kind::RaiseStencil, /*texture=*/nullptr, corners, /*texCoords=*/{}, /*color=*/{});
        ++inner.stencil;
        _rotatedClips.push_back(corners);  // popClip() needs them to undo the RaiseStencil above
    }
    _clips.push_back(inner);
}

// Ends the last pushClip(): from now on, shapes are visible again outside of its area.
void Canvas::popClip() {
    // `stencil` is the number of rotated clips so far. If it falls when the last clip is removed, that one was rotated.
    const int rotatedCount = _clips.back().stencil;
    _clips.pop_back();
    const bool wasRotated = rotatedCount != _clips.back().stencil;
    if (!wasRotated) return;
    // GL's stencil buffer counts for each pixel how many rotated clips it is in. LowerStencil draws nothing visible: it
    // only subtracts 1 from these numbers in the clip's area.
    addQuad(Kind::LowerStencil, /*texture=*/nullptr, _rotatedClips.back(), /*texCoords=*/{}, /*color=*/{});
    _rotatedClips.pop_back();
}

}  // namespace engine
