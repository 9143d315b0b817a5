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
    auto triangle = [&](std::size_t a, std::size_t b, std::size_t c) {
        for (std::size_t index : {a, b, c}) shape.indices.push_back(static_cast<std::uint16_t>(index));
    };
    std::size_t count = corners.size();
    for (Vec2 corner : corners) shape.vertices.push_back({corner, {}, fill});
    for (std::size_t i = 2; i < count; ++i) triangle(0, i - 1, i);
    if (borderWidth <= 0) return;

    for (std::size_t i = 0; i < count; ++i) {
        Vec2 way = mitre(corners[(i + count - 1) % count], corners[i], corners[(i + 1) % count]) * (borderWidth / 2);
        shape.vertices.push_back({corners[i] + way, {}, border});
        shape.vertices.push_back({corners[i] - way, {}, border});
        std::size_t here = count + 2 * i, next = count + 2 * ((i + 1) % count);
        triangle(here, here + 1, next);
        triangle(next, here + 1, next + 1);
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

void RadialProgress::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    if (!_frame || _percent == 0) return;
    Rect area = _frame.placedIn({0, 0, size().width, size().height});
    Vec2 centre{std::clamp(size().width / 2, area.x, area.right()), std::clamp(size().height / 2, area.y, area.top())};
    auto texels = _frame.texels();
    std::array<Vertex, 7> fan;
    std::size_t count = 0;
    auto add = [&](Vec2 place) {
        float x = (place.x - area.x) / area.width, y = (place.y - area.y) / area.height;
        fan[count++] = {place, texels[0] + (texels[1] - texels[0]) * x + (texels[3] - texels[0]) * y, {}};
    };
    // Adds the point at which a ray at `angle`, clockwise from the top, leaves the picture.
    auto addEdge = [&](float angle) {
        Vec2 hand{std::sin(angle), std::cos(angle)};
        auto reach = [](float way, float back, float ahead) {
            return way == 0 ? std::numeric_limits<float>::infinity() : (way > 0 ? ahead : -back) / std::abs(way);
        };
        add(centre + hand * std::min(reach(hand.x, area.x - centre.x, area.right() - centre.x),
                                     reach(hand.y, area.y - centre.y, area.top() - centre.y)));
    };

    constexpr float round = static_cast<float>(2 * M_PI);
    float end = _percent / 100 * round;
    add(centre);
    addEdge(0);
    for (Vec2 corner :
         {Vec2{area.right(), area.top()}, {area.right(), area.y}, {area.x, area.y}, {area.x, area.top()}}) {
        float angle = std::atan2(corner.x - centre.x, corner.y - centre.y);
        if ((angle < 0 ? angle + round : angle) < end) add(corner);
    }
    addEdge(end);
    constexpr std::uint16_t indices[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};
    canvas.triangles(_frame.texture, std::span(fan).first(count), std::span(indices).first((count - 2) * 3), toWorld,
                     tint);
}

}  // namespace engine
