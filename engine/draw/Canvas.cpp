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
    Vec2 least = vertices[0].place, most = least;
    for (const Vertex& vertex : vertices) {
        least = {std::min(least.x, vertex.place.x), std::min(least.y, vertex.place.y)};
        most = {std::max(most.x, vertex.place.x), std::max(most.y, vertex.place.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

Rect boundsOf(const std::array<Vec2, 4>& p) {
    float left = std::min(std::min(p[0].x, p[1].x), std::min(p[2].x, p[3].x));
    float right = std::max(std::max(p[0].x, p[1].x), std::max(p[2].x, p[3].x));
    float bottom = std::min(std::min(p[0].y, p[1].y), std::min(p[2].y, p[3].y));
    float top = std::max(std::max(p[0].y, p[1].y), std::max(p[2].y, p[3].y));
    return {left, bottom, right - left, top - bottom};
}

// Whether a quad is axis-aligned, within a hundredth of a point.
bool isUpright(const std::array<Vec2, 4>& corners) {
    Vec2 along = corners[1] - corners[0], up = corners[3] - corners[0];
    return std::abs(along.y) + std::abs(up.x) < 0.01f || std::abs(along.x) + std::abs(up.y) < 0.01f;
}

// Aliasing is visible on long slanted edges. Smoothing takes ten triangles instead of two, which would double the cost
// of small sprites that come in swarms, so those go without.
bool showsSteps(const std::array<Vec2, 4>& corners) {
    constexpr float longEdge = 48;
    return !isUpright(corners) &&
           std::max((corners[1] - corners[0]).length(), (corners[3] - corners[0]).length()) >= longEdge;
}

struct Placed {
    Rect area;
    std::array<Vec2, 4> texels;
};

Placed place(const SpriteFrame& frame, const Rect& area, bool flippedX) {
    Placed placed{frame.placedIn(area), frame.texels()};
    if (flippedX) {
        placed.area.x = area.x + area.right() - placed.area.right();
        std::swap(placed.texels[0], placed.texels[1]);
        std::swap(placed.texels[2], placed.texels[3]);
    }
    return placed;
}

Color premultiplied(Color c) {
    auto times = [&](int part) { return static_cast<std::uint8_t>((part * c.a + 127) / 255); };
    return {times(c.r), times(c.g), times(c.b), c.a};
}

}  // namespace

void Canvas::begin(const Rect& world) {
    _world = world;
    dropShapes();
    _turnedClips.clear();
    _clips.assign(1, {intersection(world, world)});
    _material = nullptr;
}

void Canvas::dropShapes() {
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
    Placed placed = place(frame, area, flippedX);
    quad(Kind::Draw, frame.texture, cornersOf(placed.area, toWorld), placed.texels, tint);
}

void Canvas::pictureWithin(const Rect& part, const SpriteFrame& frame, const Rect& area, const Transform& toWorld,
                           Color tint, bool flippedX) {
    if (!frame || tint.a == 0) return;
    auto [whole, texels] = place(frame, area, flippedX);
    Rect shown = intersection(whole, part);
    if (shown == nowhere) return;
    Vec2 along = (texels[1] - texels[0]) / whole.width, up = (texels[3] - texels[0]) / whole.height;
    Transform toTexture{along.x, along.y, up.x, up.y, texels[0].x, texels[0].y};
    Rect within{shown.x - whole.x, shown.y - whole.y, shown.width, shown.height};
    quad(Kind::Draw, frame.texture, cornersOf(shown, toWorld), cornersOf(within, toTexture), tint);
}

void Canvas::rectangle(const Rect& area, const Transform& toWorld, Color color) {
    if (color.a != 0) quad(Kind::Draw, nullptr, cornersOf(area, toWorld), {}, color);
}

void Canvas::quad(Kind kind, Texture* texture, const Corners& places, const Corners& texels, Color color) {
    if (!sees(boundsOf(places))) return;
    color = premultiplied(color);
    if (kind == Kind::Draw && hidesAll(places, texture, color)) dropShapes();
    if (kind == Kind::Draw && showsSteps(places)) return softQuad(texture, places, texels, color);
    std::uint16_t first = extend(kind, texture, 4, 6);
    for (int i = 0; i < 4; ++i) _vertices.push_back({places[i], texels[i], color});
    for (int corner : {0, 1, 2, 0, 2, 3}) _indices.push_back(static_cast<std::uint16_t>(first + corner));
}

bool Canvas::hidesAll(const Corners& places, const Texture* texture, Color color) const {
    const bool isOpaque = color.a == 255 && !_material && (!texture || texture->isOpaque());
    return isOpaque && _clips.back() == _clips.front() && isUpright(places) && contains(boundsOf(places), _world);
}

// Draws a rotated quad with anti-aliased edges: they fade out over one point, half of it inside.
void Canvas::softQuad(Texture* texture, const Corners& places, const Corners& texels, Color color) {
    constexpr Vec2 inwards[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    constexpr int triangles[] = {0, 2, 4, 0, 4, 6,  // the inner part
                                 0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5, 4, 5, 6, 6, 5, 7, 6, 7, 0, 0, 7, 1};  // its rim
    Vec2 along = places[1] - places[0], up = places[3] - places[0];
    Vec2 halfPoint{0.5f / std::max(along.length(), 1.f), 0.5f / std::max(up.length(), 1.f)};  // as a share of the sides
    std::uint16_t first = extend(Kind::Draw, texture, 8, std::size(triangles));
    for (int i = 0; i < 4; ++i) {
        float x = inwards[i].x * halfPoint.x, y = inwards[i].y * halfPoint.y;
        Vec2 inset = along * x + up * y;
        Vec2 texel = texels[i] + (texels[1] - texels[0]) * x + (texels[3] - texels[0]) * y;
        _vertices.push_back({places[i] + inset, texel, color});
        _vertices.push_back({places[i] - inset, texels[i], {0, 0, 0, 0}});
    }
    for (int index : triangles) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

void Canvas::triangles(Texture* texture, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                       const Transform& toWorld, Color tint, Blend blend) {
    if (vertices.empty() || tint.a == 0 || !sees(toWorld.apply(boundsOf(vertices)))) return;
    std::uint16_t first = extend(Kind::Draw, texture, vertices.size(), indices.size());
    for (const Vertex& vertex : vertices) {
        Color color = premultiplied(vertex.color * tint);
        if (blend == Blend::Add) color.a = 0;  // with premultiplied colours, alpha 0 adds
        _vertices.push_back({toWorld.apply(vertex.place), vertex.texel, color});
    }
    for (std::uint16_t index : indices) _indices.push_back(static_cast<std::uint16_t>(first + index));
}

std::uint16_t Canvas::extend(Kind kind, Texture* texture, std::size_t vertices, std::size_t indices) {
    constexpr std::size_t most = 65536;  // the range of 16-bit indices
    const Clip& clip = _clips.back();
    Call* last = _calls.empty() ? nullptr : &_calls.back();
    bool isBehindSolid = !_solids.empty() && _solids.back().callsBefore == _calls.size();
    bool joins = last && !isBehindSolid && last->kind == Kind::Draw && kind == Kind::Draw && last->texture == texture &&
                 last->material == _material && last->clip == clip &&
                 _vertices.size() - last->firstVertex + vertices <= most;
    if (!joins) _calls.push_back({kind, texture, _material, clip, _vertices.size(), _indices.size(), 0});
    _calls.back().indexCount += indices;
    return static_cast<std::uint16_t>(_vertices.size() - _calls.back().firstVertex);
}

// ---- Clipping ----

void Canvas::pushClip(const Rect& area, const Transform& toWorld) {
    Corners corners = cornersOf(area, toWorld);
    Clip inner{intersection(_clips.back().area, boundsOf(corners)), _clips.back().stencil};
    if (!isUpright(corners) && inner.area != nowhere) {
        quad(Kind::RaiseStencil, nullptr, corners, {}, {});
        _turnedClips.push_back(corners);
        ++inner.stencil;
    }
    _clips.push_back(inner);
}

void Canvas::popClip() {
    int raised = _clips.back().stencil;
    _clips.pop_back();
    if (raised == _clips.back().stencil) return;
    quad(Kind::LowerStencil, nullptr, _turnedClips.back(), {}, {});
    _turnedClips.pop_back();
}

}  // namespace engine
