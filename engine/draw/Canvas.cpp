#include "engine/draw/Canvas.h"
#include <algorithm>
#include <limits>

namespace engine {

namespace {

// The result when two areas do not overlap. No shape is visible there.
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

// Whether a quad is parallel to the axes, within a hundredth of a point.
bool isAxisAligned(const std::array<Vec2, 4>& corners) {
    constexpr float tolerance = 0.01f;
    const Vec2 right = corners[1] - corners[0], up = corners[3] - corners[0];
    const bool isUpright = std::abs(right.y) + std::abs(up.x) < tolerance;
    const bool isOnItsSide = std::abs(right.x) + std::abs(up.y) < tolerance;
    return isUpright || isOnItsSide;
}

// Long edges that are not parallel to the axes look like stairs, so addSmoothQuad() draws them softly. Small pictures
// are not worth it: it needs ten triangles instead of two, and there may be thousands of them.
bool needsSmoothing(const std::array<Vec2, 4>& corners) {
    constexpr float minLength = 48;
    if (isAxisAligned(corners)) return false;
    const float width = (corners[1] - corners[0]).length(), height = (corners[3] - corners[0]).length();
    return std::max(width, height) >= minLength;
}

// A picture without its transparent edges, which sprite sheets leave out: where it is drawn, and the texture
// coordinates of its corners.
struct PlacedFrame {
    Rect area;
    std::array<Vec2, 4> texCoords;
};

// Places a picture that would fill `area` together with its transparent edges.
PlacedFrame placeFrame(const SpriteFrame& frame, const Rect& area, bool flippedX) {
    PlacedFrame placed{frame.trimmedArea(area), frame.texCoords()};
    if (flippedX) {
        const float rightMargin = area.right() - placed.area.right();
        placed.area.x = area.x + rightMargin;
        std::swap(placed.texCoords[0], placed.texCoords[1]);
        std::swap(placed.texCoords[2], placed.texCoords[3]);
    }
    return placed;
}

Color premultiply(Color c) {
    auto timesAlpha = [&](int channel) { return static_cast<std::uint8_t>((channel * c.a + 127) / 255); };
    return {timesAlpha(c.r), timesAlpha(c.g), timesAlpha(c.b), c.a};
}

}  // namespace

void Canvas::beginDrawing(const Rect& world) {
    _world = world;
    clearShapes();
    _rotatedClips.clear();
    _clips.assign(1, {intersection(world, world)});
    _material = nullptr;
}

void Canvas::clearShapes() {
    _vertices.clear();
    _indices.clear();
    _calls.clear();
    _solids.clear();
}

bool Canvas::isVisible(const Rect& area) const {
    const Rect& clip = _clips.back().area;
    return area.x < clip.right() && clip.x < area.right() && area.y < clip.top() && clip.y < area.top();
}

bool Canvas::operator==(const Canvas& other) const {
    return _solids.empty() && other._solids.empty() && _world == other._world && _calls == other._calls &&
           _indices == other._indices && _vertices == other._vertices;
}

// ---- Shapes ----

void Canvas::drawPicture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint,
                         bool flippedX) {
    if (!frame || tint.a == 0) return;
    const PlacedFrame placed = placeFrame(frame, area, flippedX);
    addQuad(Kind::Draw, frame.texture, cornersOf(placed.area, toWorld), placed.texCoords, tint);
}

// Draws the part of a picture that lies inside `part`, such as the filled part of a progress bar.
void Canvas::drawPictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                               Color tint, bool flippedX) {
    if (!frame || tint.a == 0) return;
    const auto [whole, texCoords] = placeFrame(frame, area, flippedX);
    const Rect shown = intersection(whole, part);
    if (shown == nowhere) return;
    // A transform from points, counted from the picture's bottom left corner, to texture coordinates.
    const Vec2 right = (texCoords[1] - texCoords[0]) / whole.width, up = (texCoords[3] - texCoords[0]) / whole.height;
    const Transform toTexture{right.x, right.y, up.x, up.y, texCoords[0].x, texCoords[0].y};
    const Rect shownInPicture{shown.x - whole.x, shown.y - whole.y, shown.width, shown.height};
    addQuad(Kind::Draw, frame.texture, cornersOf(shown, toWorld), cornersOf(shownInPicture, toTexture), tint);
}

void Canvas::drawRectangle(const Rect& area, const Transform& toWorld, Color color) {
    if (color.a != 0) addQuad(Kind::Draw, /*texture=*/nullptr, cornersOf(area, toWorld), /*texCoords=*/{}, color);
}

// Draws a rectangle, which may be rotated, or changes the stencil buffer inside it, according to `kind`.
void Canvas::addQuad(Kind kind, Texture* texture, const Corners& corners, const Corners& texCoords, Color color) {
    if (!isVisible(boundsOf(corners))) return;
    const Color premultiplied = premultiply(color);
    const bool isPicture = kind == Kind::Draw;  // otherwise the quad only changes the stencil buffer
    if (isPicture && coversCanvas(corners, texture, premultiplied)) clearShapes();  // they would be hidden
    if (isPicture && needsSmoothing(corners)) {
        addSmoothQuad(texture, corners, texCoords, premultiplied);
        return;
    }
    constexpr int triangles[] = {0, 1, 2, 0, 2, 3};
    const std::uint16_t first = extendCall(kind, texture, corners.size(), std::size(triangles));
    for (std::size_t i = 0; i < corners.size(); ++i) _vertices.push_back({corners[i], texCoords[i], premultiplied});
    for (int corner : triangles) _indices.push_back(static_cast<std::uint16_t>(first + corner));
}

// Whether a shape hides everything that was drawn before, which need not be drawn then.
bool Canvas::coversCanvas(const Corners& corners, const Texture* texture, Color color) const {
    const bool isOpaque = color.a == 255 && !_material && (!texture || texture->isOpaque());
    const bool isClipped = _clips.back() != _clips.front();
    return isOpaque && !isClipped && isAxisAligned(corners) && contains(boundsOf(corners), _world);
}

// Draws a rotated picture whose edges fade out over one point: from half a point inside the edge to half a point
// outside. So each corner gets an inner vertex (0, 2, 4, 6), and an outer one that is transparent (1, 3, 5, 7).
void Canvas::addSmoothQuad(Texture* texture, const Corners& corners, const Corners& texCoords, Color color) {
    constexpr Vec2 inwards[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};  // from each corner towards the middle
    constexpr int triangles[] = {0, 2, 4, 0, 4, 6,                    // the inner part
                                 0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5, 4, 5, 6, 6, 5, 7, 6, 7, 0, 0, 7, 1};  // its rim
    const Vec2 right = corners[1] - corners[0], up = corners[3] - corners[0];
    const Vec2 rightInTexture = texCoords[1] - texCoords[0], upInTexture = texCoords[3] - texCoords[0];
    // Half a point, as a share of the quad's width and height.
    const Vec2 halfPoint{0.5f / std::max(right.length(), 1.f), 0.5f / std::max(up.length(), 1.f)};
    const std::uint16_t first = extendCall(Kind::Draw, texture, 8, std::size(triangles));
    for (int i = 0; i < 4; ++i) {
        const float x = inwards[i].x * halfPoint.x, y = inwards[i].y * halfPoint.y;
        const Vec2 inset = right * x + up * y;
        const Vec2 innerTexCoord = texCoords[i] + rightInTexture * x + upInTexture * y;
        _vertices.push_back({corners[i] + inset, innerTexCoord, color});
        _vertices.push_back({corners[i] - inset, texCoords[i], {0, 0, 0, 0}});
    }
    for (int index : triangles) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

void Canvas::drawTriangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                           const Transform& toWorld, Color tint, Blend blend) {
    if (vertices.empty() || tint.a == 0 || !isVisible(toWorld.apply(boundsOf(vertices)))) return;
    const std::uint16_t first = extendCall(Kind::Draw, texture, vertices.size(), indices.size());
    for (const Vertex& vertex : vertices) {
        Color color = premultiply(vertex.color * tint);
        if (blend == Blend::Add) color.a = 0;  // with premultiplied colours, alpha 0 adds
        _vertices.push_back({toWorld.apply(vertex.position), vertex.texCoord, color});
    }
    for (std::uint16_t index : indices) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

// Called before vertices and indices are added, with their numbers. If the new shape looks like the last one, both are
// drawn by the same call, which is faster; otherwise this begins a new call. Returns the index of the first new vertex,
// counted within the call.
std::uint16_t Canvas::extendCall(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices) {
    constexpr std::size_t maxVertices = 65536;  // the range of 16-bit indices
    const Clip& clip = _clips.back();
    const Call* last = _calls.empty() ? nullptr : &_calls.back();
    const bool areBothDrawn = last && last->kind == Kind::Draw && kind == Kind::Draw;
    const bool looksLikeLast =
        areBothDrawn && last->texture == texture && last->material == _material && last->clip == clip;
    const bool fitsIntoLast = last && _vertices.size() - last->firstVertex + vertices <= maxVertices;
    // A 3D node that was added after the last call has to be drawn before this shape.
    const bool isAfterSolid = !_solids.empty() && _solids.back().callsBefore == _calls.size();
    const bool extendsLast = looksLikeLast && fitsIntoLast && !isAfterSolid;
    if (!extendsLast) _calls.push_back({kind, texture, _material, clip, _vertices.size(), _indices.size(), 0});
    _calls.back().indexCount += indices;
    return static_cast<std::uint16_t>(_vertices.size() - _calls.back().firstVertex);
}

// ---- Clipping ----

// If the area is rotated, the rectangle around it is too large for clipping. Then the stencil buffer has to help:
// there, the pixels inside the area get a higher value.
void Canvas::pushClip(const Rect& area, const Transform& toWorld) {
    const Clip outer = _clips.back();
    const Corners corners = cornersOf(area, toWorld);
    Clip inner{intersection(outer.area, boundsOf(corners)), outer.stencil};
    const bool isRotated = !isAxisAligned(corners);
    if (isRotated && inner.area != nowhere) {
        addQuad(Kind::RaiseStencil, /*texture=*/nullptr, corners, /*texCoords=*/{}, /*color=*/{});
        ++inner.stencil;
        _rotatedClips.push_back(corners);  // for popClip()
    }
    _clips.push_back(inner);
}

// After a rotated clip, also restores the stencil buffer.
void Canvas::popClip() {
    const int stencil = _clips.back().stencil;
    _clips.pop_back();
    const bool usedStencil = stencil != _clips.back().stencil;
    if (!usedStencil) return;
    addQuad(Kind::LowerStencil, /*texture=*/nullptr, _rotatedClips.back(), /*texCoords=*/{}, /*color=*/{});
    _rotatedClips.pop_back();
}

}  // namespace engine
