#include "engine/draw/Shapes.h"
#include "engine/draw/View.h"
#include <algorithm>
#include <limits>

namespace engine {

// ---- ColorLayer ----

ColorLayer::ColorLayer(Color color, Size size) {
    setColor(color);
    setOpacity(color.a);
    setSize(size);
}

void ColorLayer::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    canvas.rectangle({0, 0, size().width, size().height}, toWorld, tint);
}

// ---- Drawing ----

namespace {

Vec2 direction(Vec2 from, Vec2 to) {
    float length = from.distance(to);
    return length > 0 ? (to - from) / length : Vec2{};
}

// The offset from a corner to the outer edge of a line that bends there, for a half-width of 1.
Vec2 mitre(Vec2 before, Vec2 corner, Vec2 after) {
    Vec2 in = direction(before, corner), out = direction(corner, after);
    Vec2 sum{in.y + out.y, -in.x - out.x};
    float sharpness = 1 + in.x * out.x + in.y * out.y;  // near 0 at a hairpin, whose tip would be endless
    return sum / std::max(sharpness, 0.25f);
}

}  // namespace

void Drawing::polygon(const std::vector<Vec2>& corners, Color fill, float borderWidth, Color border) {
    Shape& shape = _shapes.emplace_back();
    auto addTriangle = [&](std::size_t a, std::size_t b, std::size_t c) {
        for (std::size_t index : {a, b, c}) shape.indices.push_back(static_cast<std::uint16_t>(index));
    };
    const std::size_t count = corners.size();
    for (Vec2 corner : corners) shape.vertices.push_back({corner, {}, fill});
    for (std::size_t i = 2; i < count; ++i) addTriangle(0, i - 1, i);
    if (borderWidth <= 0) return;

    // Each corner has a vertex on the outer and one on the inner edge of the border.
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t previous = (i + count - 1) % count, next = (i + 1) % count;
        const Vec2 toOuterEdge = mitre(corners[previous], corners[i], corners[next]) * (borderWidth / 2);
        shape.vertices.push_back({corners[i] + toOuterEdge, {}, border});
        shape.vertices.push_back({corners[i] - toOuterEdge, {}, border});
        const std::size_t outer = count + 2 * i, inner = outer + 1;
        const std::size_t nextOuter = count + 2 * next, nextInner = nextOuter + 1;
        addTriangle(outer, inner, nextOuter);
        addTriangle(nextOuter, inner, nextInner);
    }
}

void Drawing::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    for (const Shape& shape : _shapes) canvas.triangles(nullptr, shape.vertices, shape.indices, toWorld, tint);
}

// ---- RadialProgress ----

RadialProgress::RadialProgress(SpriteFrame frame) : _frame(std::move(frame)) {
    setAnchor({0.5f, 0.5f});
    setSize(_frame.size);
}

void RadialProgress::setPercent(float percent) { _percent = std::clamp(percent, 0.f, 100.f); }

// How far a ray goes in one dimension before it leaves the picture. `speed` is the ray's direction in that dimension,
// and may be negative, as may the distances to the edges.
static float distanceToEdge(float speed, float toLowerEdge, float toUpperEdge) {
    if (speed == 0) return std::numeric_limits<float>::infinity();
    return (speed > 0 ? toUpperEdge : toLowerEdge) / speed;
}

// The point at which a ray from the centre leaves the area. The angle is in radians, clockwise from the top.
static Vec2 pointOnEdge(const Rect& area, Vec2 centre, float angle) {
    const Vec2 ray{std::sin(angle), std::cos(angle)};
    return centre + ray * std::min(distanceToEdge(ray.x, area.x - centre.x, area.right() - centre.x),
                                   distanceToEdge(ray.y, area.y - centre.y, area.top() - centre.y));
}

void RadialProgress::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (!_frame || _percent == 0) return;
    const Rect area = _frame.placedIn({0, 0, size().width, size().height});
    const Vec2 centre{std::clamp(size().width / 2, area.x, area.right()),
                      std::clamp(size().height / 2, area.y, area.top())};
    const auto texels = _frame.texels();
    auto texelAt = [&](Vec2 point) {
        const float x = (point.x - area.x) / area.width, y = (point.y - area.y) / area.height;
        return texels[0] + (texels[1] - texels[0]) * x + (texels[3] - texels[0]) * y;
    };
    // The sector as a fan of triangles around the centre. Its outer points are on the picture's edge, clockwise: the
    // middle of the top, all corners that the sector contains, and where it ends.
    std::array<Vertex, 7> fan;
    std::size_t count = 0;
    auto add = [&](Vec2 point) {
        fan[count] = {point, texelAt(point), {}};
        ++count;
    };
    constexpr float fullCircle = static_cast<float>(2 * M_PI);
    const float endAngle = _percent / 100 * fullCircle;
    add(centre);
    add(pointOnEdge(area, centre, 0));
    const Vec2 corners[] = {{area.right(), area.top()}, {area.right(), area.y}, {area.x, area.y}, {area.x, area.top()}};
    for (Vec2 corner : corners) {
        float angle = std::atan2(corner.x - centre.x, corner.y - centre.y);
        if (angle < 0) angle += fullCircle;
        if (angle < endAngle) add(corner);
    }
    add(pointOnEdge(area, centre, endAngle));
    constexpr std::uint16_t indices[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    const std::size_t triangles = count - 2;
    canvas.triangles(_frame.texture, std::span(fan).first(count), std::span(indices).first(triangles * 3), toWorld,
                     tint);
}

}  // namespace engine
