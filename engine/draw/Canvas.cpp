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
    Vec2 min = vertices[0].place, max = min;
    for (const Vertex& vertex : vertices) {
        min = {std::min(min.x, vertex.place.x), std::min(min.y, vertex.place.y)};
        max = {std::max(max.x, vertex.place.x), std::max(max.y, vertex.place.y)};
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

// Steps are visible on long slanted edges. To smooth them takes ten triangles instead of two. For small sprites that
// come in swarms, that would double the cost, so those are not smoothed.
bool needsSmoothing(const std::array<Vec2, 4>& corners) {
    constexpr float minLength = 48;
    if (isAxisAligned(corners)) return false;
    const float width = (corners[1] - corners[0]).length(), height = (corners[3] - corners[0]).length();
    return std::max(width, height) >= minLength;
}

// The visible part of a picture: where it is, and the texture coordinates of its corners.
struct PlacedFrame {
    Rect area;
    std::array<Vec2, 4> texels;
};

PlacedFrame placeFrame(const SpriteFrame& frame, const Rect& area, bool flippedX) {
    PlacedFrame placed{frame.placedIn(area), frame.texels()};
    if (flippedX) {
        placed.area.x = area.x + area.right() - placed.area.right();
        std::swap(placed.texels[0], placed.texels[1]);
        std::swap(placed.texels[2], placed.texels[3]);
    }
    return placed;
}

Color premultiply(Color c) {
    auto timesAlpha = [&](int channel) { return static_cast<std::uint8_t>((channel * c.a + 127) / 255); };
    return {timesAlpha(c.r), timesAlpha(c.g), timesAlpha(c.b), c.a};
}

}  // namespace

void Canvas::begin(const Rect& world) {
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

bool Canvas::sees(const Rect& area) const {
    const Rect& clip = _clips.back().area;
    return area.x < clip.right() && clip.x < area.right() && area.y < clip.top() && clip.y < area.top();
}

bool Canvas::operator==(const Canvas& other) const {
    return _solids.empty() && other._solids.empty() && _world == other._world && _calls == other._calls &&
           _indices == other._indices && _vertices == other._vertices;
}

// ---- Shapes ----

void Canvas::picture(const SpriteFrame& frame, const Rect& area, const Transform& toWorld, Color tint, bool flippedX) {
    if (!frame || tint.a == 0) return;
    const PlacedFrame placed = placeFrame(frame, area, flippedX);
    quad(Kind::Draw, frame.texture, cornersOf(placed.area, toWorld), placed.texels, tint);
}

void Canvas::pictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                           Color tint, bool flippedX) {
    if (!frame || tint.a == 0) return;
    const auto [whole, texels] = placeFrame(frame, area, flippedX);
    const Rect shown = intersection(whole, part);
    if (shown == nowhere) return;
    // Maps a point of the picture, from its bottom left corner, to texture coordinates.
    const Vec2 right = (texels[1] - texels[0]) / whole.width, up = (texels[3] - texels[0]) / whole.height;
    const Transform toTexture{right.x, right.y, up.x, up.y, texels[0].x, texels[0].y};
    const Rect shownInPicture{shown.x - whole.x, shown.y - whole.y, shown.width, shown.height};
    quad(Kind::Draw, frame.texture, cornersOf(shown, toWorld), cornersOf(shownInPicture, toTexture), tint);
}

void Canvas::rectangle(const Rect& area, const Transform& toWorld, Color color) {
    if (color.a != 0) quad(Kind::Draw, nullptr, cornersOf(area, toWorld), {}, color);
}

void Canvas::quad(Kind kind, Texture* texture, const Corners& places, const Corners& texels, Color color) {
    if (!sees(boundsOf(places))) return;
    const Color premultiplied = premultiply(color);
    if (kind == Kind::Draw && coversCanvas(places, texture, premultiplied)) clearShapes();  // those behind it
    if (kind == Kind::Draw && needsSmoothing(places)) {
        smoothQuad(texture, places, texels, premultiplied);
        return;
    }
    constexpr int triangles[] = {0, 1, 2, 0, 2, 3};
    const std::uint16_t first = extendCall(kind, texture, places.size(), std::size(triangles));
    for (std::size_t i = 0; i < places.size(); ++i) _vertices.push_back({places[i], texels[i], premultiplied});
    for (int corner : triangles) _indices.push_back(static_cast<std::uint16_t>(first + corner));
}

bool Canvas::coversCanvas(const Corners& places, const Texture* texture, Color color) const {
    const bool isOpaque = color.a == 255 && !_material && (!texture || texture->isOpaque());
    const bool isClipped = _clips.back() != _clips.front();
    return isOpaque && !isClipped && isAxisAligned(places) && contains(boundsOf(places), _world);
}

// Draws a rotated quad whose edges fade out over one point, half of it inside the quad and half outside. So each corner
// gets an inner vertex (0, 2, 4, 6) and an outer, transparent one (1, 3, 5, 7).
void Canvas::smoothQuad(Texture* texture, const Corners& places, const Corners& texels, Color color) {
    constexpr Vec2 inwards[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    constexpr int triangles[] = {0, 2, 4, 0, 4, 6,  // the inner part
                                 0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5, 4, 5, 6, 6, 5, 7, 6, 7, 0, 0, 7, 1};  // its rim
    const Vec2 right = places[1] - places[0], up = places[3] - places[0];
    // Half a point, as a share of the quad's width and height.
    const Vec2 halfPoint{0.5f / std::max(right.length(), 1.f), 0.5f / std::max(up.length(), 1.f)};
    const std::uint16_t first = extendCall(Kind::Draw, texture, 8, std::size(triangles));
    for (int i = 0; i < 4; ++i) {
        const float x = inwards[i].x * halfPoint.x, y = inwards[i].y * halfPoint.y;
        const Vec2 inset = right * x + up * y;
        const Vec2 innerTexel = texels[i] + (texels[1] - texels[0]) * x + (texels[3] - texels[0]) * y;
        _vertices.push_back({places[i] + inset, innerTexel, color});
        _vertices.push_back({places[i] - inset, texels[i], {0, 0, 0, 0}});
    }
    for (int index : triangles) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

void Canvas::triangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Transform& toWorld, Color tint, Blend blend) {
    if (vertices.empty() || tint.a == 0 || !sees(toWorld.apply(boundsOf(vertices)))) return;
    const std::uint16_t first = extendCall(Kind::Draw, texture, vertices.size(), indices.size());
    for (const Vertex& vertex : vertices) {
        Color color = premultiply(vertex.color * tint);
        if (blend == Blend::Add) color.a = 0;  // with premultiplied colours, alpha 0 adds
        _vertices.push_back({toWorld.apply(vertex.place), vertex.texel, color});
    }
    for (std::uint16_t index : indices) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

std::uint16_t Canvas::extendCall(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices) {
    constexpr std::size_t maxVertices = 65536;  // the range of 16-bit indices
    const Clip& clip = _clips.back();
    const Call* last = _calls.empty() ? nullptr : &_calls.back();
    const bool isAfterSolid = !_solids.empty() && _solids.back().callsBefore == _calls.size();
    const bool matchesLast = last && !isAfterSolid && last->kind == Kind::Draw && kind == Kind::Draw &&
                             last->texture == texture && last->material == _material && last->clip == clip &&
                             _vertices.size() - last->firstVertex + vertices <= maxVertices;
    if (!matchesLast) _calls.push_back({kind, texture, _material, clip, _vertices.size(), _indices.size(), 0});
    _calls.back().indexCount += indices;
    return static_cast<std::uint16_t>(_vertices.size() - _calls.back().firstVertex);
}

// ---- Clipping ----

void Canvas::pushClip(const Rect& area, const Transform& toWorld) {
    const Clip outer = _clips.back();
    const Corners corners = cornersOf(area, toWorld);
    Clip inner{intersection(outer.area, boundsOf(corners)), outer.stencil};
    const bool isRotated = !isAxisAligned(corners);  // then the bounds are too large, and the stencil has to clip
    if (isRotated && inner.area != nowhere) {
        quad(Kind::RaiseStencil, /*texture=*/nullptr, corners, /*texels=*/{}, /*color=*/{});
        ++inner.stencil;
        _rotatedClips.push_back(corners);  // popClip() lowers the stencil there again
    }
    _clips.push_back(inner);
}

void Canvas::popClip() {
    const int stencil = _clips.back().stencil;
    _clips.pop_back();
    const bool usedStencil = stencil != _clips.back().stencil;
    if (!usedStencil) return;
    quad(Kind::LowerStencil, /*texture=*/nullptr, _rotatedClips.back(), /*texels=*/{}, /*color=*/{});
    _rotatedClips.pop_back();
}

}  // namespace engine
