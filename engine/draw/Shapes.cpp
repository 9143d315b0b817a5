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
    canvas.drawRectangle({0, 0, size().width, size().height}, toWorld, tint);
}

// ---- Drawing ----

namespace {

Vec2 direction(Vec2 from, Vec2 to) {
    float length = from.distance(to);
    return length > 0 ? (to - from) / length : Vec2{};
}

// From a corner of a border to the point where the outer edges of both sides meet. The length is limited: at a very
// sharp corner, that point would be far away.
Vec2 cornerToOuterEdge(Vec2 before, Vec2 corner, Vec2 after, float borderWidth) {
    const Vec2 in = direction(before, corner), out = direction(corner, after);
    const Vec2 outwards{in.y + out.y, -in.x - out.x};
    const float bluntness = 1 + in.x * out.x + in.y * out.y;  // from 2 for a straight line to 0 for a sharp corner
    constexpr float minBluntness = 0.25f;
    return outwards / std::max(bluntness, minBluntness) * (borderWidth / 2);
}

}  // namespace

void Drawing::Shape::addTriangle(std::size_t a, std::size_t b, std::size_t c) {
    for (std::size_t index : {a, b, c}) indices.push_back(static_cast<std::uint16_t>(index));
}

// The polygon has to be convex: all triangles share its first corner.
void Drawing::Shape::addFill(const std::vector<Vec2>& corners, Color color) {
    for (Vec2 corner : corners) vertices.push_back({corner, {}, color});
    for (std::size_t i = 2; i < corners.size(); ++i) addTriangle(0, i - 1, i);
}

// Each corner gets a vertex on the border's outer edge and one on the inner edge. Two triangles fill the border up to
// the next corner.
void Drawing::Shape::addBorder(const std::vector<Vec2>& corners, float width, Color color) {
    const std::size_t count = corners.size(), firstVertex = vertices.size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t previous = (i + count - 1) % count, next = (i + 1) % count;
        const Vec2 toOuterEdge = cornerToOuterEdge(corners[previous], corners[i], corners[next], width);
        vertices.push_back({corners[i] + toOuterEdge, {}, color});
        vertices.push_back({corners[i] - toOuterEdge, {}, color});
        const std::size_t outer = firstVertex + 2 * i, inner = outer + 1;
        const std::size_t nextOuter = firstVertex + 2 * next, nextInner = nextOuter + 1;
        addTriangle(outer, inner, nextOuter);
        addTriangle(nextOuter, inner, nextInner);
    }
}

void Drawing::addPolygon(const std::vector<Vec2>& corners, Color fill, float borderWidth, Color border) {
    Shape& shape = _shapes.emplace_back();
    shape.addFill(corners, fill);
    if (borderWidth > 0) shape.addBorder(corners, borderWidth, border);
}

void Drawing::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    for (const Shape& shape : _shapes)
        canvas.drawTriangles(/*texture=*/nullptr, shape.vertices, shape.indices, toWorld, tint);
}

// ---- RadialProgress ----

RadialProgress::RadialProgress(SpriteFrame frame) : _frame(std::move(frame)) {
    setAnchor({0.5f, 0.5f});
    setSize(_frame.size);
}

void RadialProgress::setPercent(float percent) { _percent = std::clamp(percent, 0.f, 100.f); }

// How many times `ray` fits until the edge, on one axis. The edges count from the ray's start, so `toLowerEdge` is
// negative.
static float lengthToEdge(float ray, float toLowerEdge, float toUpperEdge) {
    if (ray == 0) return std::numeric_limits<float>::infinity();
    return (ray > 0 ? toUpperEdge : toLowerEdge) / ray;
}

// Where a ray from the centre leaves the area. The angle is in radians, clockwise from the top.
static Vec2 pointOnEdge(const Rect& area, Vec2 centre, float angle) {
    const Vec2 ray{std::sin(angle), std::cos(angle)};
    const float lengthInX = lengthToEdge(ray.x, area.x - centre.x, area.right() - centre.x);
    const float lengthInY = lengthToEdge(ray.y, area.y - centre.y, area.top() - centre.y);
    return centre + ray * std::min(lengthInX, lengthInY);
}

constexpr float fullCircle = static_cast<float>(2 * M_PI);

// In radians from 0 to a full circle, clockwise from the top.
static float clockAngle(Vec2 centre, Vec2 point) {
    const float angle = std::atan2(point.x - centre.x, point.y - centre.y);
    return angle < 0 ? angle + fullCircle : angle;
}

// For a timer whose picture is uncovered as by a clock's hand: the outline of the part that the hand has passed when it
// has turned by `angle` from the top. At 4 o'clock:
//
//     +-----1-----2
//     |     |     |
//     |     0     |
//     |       `-. |
//     |          `3
//     +-----------+
//
// There are always seven points. Here, the last three are the same as 3.
static std::array<Vec2, 7> outlineOfSector(const Rect& area, Vec2 centre, float angle) {
    const Vec2 start = pointOnEdge(area, centre, /*angle=*/0), end = pointOnEdge(area, centre, angle);
    // `end` is where the clock's hand is now. It also takes the place of each corner that the hand has not passed yet.
    auto cornerOrEnd = [&](Vec2 corner) { return clockAngle(centre, corner) < angle ? corner : end; };
    const float left = area.x, right = area.right(), bottom = area.y, top = area.top();
    return {centre,
            start,
            cornerOrEnd({right, top}),
            cornerOrEnd({right, bottom}),
            cornerOrEnd({left, bottom}),
            cornerOrEnd({left, top}),
            end};
}

// The picture fills `area`.
static Vec2 texCoordAt(Vec2 point, const SpriteFrame& picture, const Rect& area) {
    const auto [bottomLeft, bottomRight, topRight, topLeft] = picture.texCoords();
    const float x = (point.x - area.x) / area.width, y = (point.y - area.y) / area.height;
    return bottomLeft + (bottomRight - bottomLeft) * x + (topLeft - bottomLeft) * y;
}

// Draws a timer: the part of the picture that a clock's hand has passed, from the top on.
void RadialProgress::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (!_frame || _percent == 0) return;
    const Rect area = _frame.trimmedPictureArea({0, 0, size().width, size().height});
    // The middle of the picture. If that is in the transparent edges, which `area` leaves out, the nearest point of
    // `area` takes its place.
    const Vec2 centre{std::clamp(size().width / 2, area.x, area.right()),
                      std::clamp(size().height / 2, area.y, area.top())};
    // Only the part that a clock's hand would have passed is drawn. Its outline: the centre, the hand's start at the
    // top, the corners that it has passed, and the point where it is now. That point is repeated for each of the other
    // corners, so that there are always seven.
    const std::array<Vec2, 7> outline = outlineOfSector(area, centre, _percent / 100 * fullCircle);
    std::array<Vertex, 7> vertices;
    std::ranges::transform(outline, vertices.begin(),
                           [&](Vec2 point) { return Vertex{point, texCoordAt(point, _frame, area), {}}; });
    // From the centre (0) to each point on the edge and the next one.
    constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    canvas.drawTriangles(_frame.texture, vertices, triangles, toWorld, tint);
}

}  // namespace engine
