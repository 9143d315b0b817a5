#include "engine/ui/Panel.h"
#include "engine/draw/Canvas.h"
#include <algorithm>

namespace engine {

void Panel::setBackground(Color color) { _fill = {color, color, {}}; }
void Panel::setGradient(Color from, Color to, Vec2 direction) { _fill = {from, to, direction}; }

void Panel::setBackgroundPicture(const std::string& picture) {
    if (SpriteFrame frame = loadPicture(picture)) _picture = frame;
}

void Panel::clearBackground() {
    _fill.reset();
    _picture = {};
}

bool Panel::hides(Vec2 world) const { return _clipping && !contains(world); }

void Panel::visit(Canvas& canvas, const Transform& parentToWorld, Color tint) {
    if (!_clipping || !isVisible()) return Widget::visit(canvas, parentToWorld, tint);
    canvas.pushClip({0, 0, size().width, size().height}, parentToWorld * toParent());
    Widget::visit(canvas, parentToWorld, tint);
    canvas.popClip();
}

void Panel::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    if (_fill && _fill->from == _fill->to)
        canvas.rectangle(area, toWorld, _fill->from * tint);
    else if (_fill)
        drawGradient(canvas, toWorld, tint);
    if (_corners > 0)
        drawPicture(canvas, toWorld, tint);
    else
        canvas.picture(_picture, area, toWorld, tint);
}

void Panel::drawPicture(Canvas& canvas, const Transform& toWorld, Color tint) {
    // One of the three slices along a side of the panel: where it lies, and how far its part of the picture is
    // stretched.
    struct Part {
        float start, end, pictureStart, stretch;
    };
    auto parts = [this](float picture, float panel) {
        float corner = std::min({_corners, picture / 2, panel / 2}), between = std::max(picture - corner * 2, 0.001f);
        return std::array<Part, 3>{{{0, corner, 0, 1},
                                    {corner, panel - corner, corner, (panel - corner * 2) / between},
                                    {panel - corner, panel, picture - corner, 1}}};
    };
    Size picture = _picture.size;
    for (auto& x : parts(picture.width, size().width))
        for (auto& y : parts(picture.height, size().height))
            if (x.end > x.start && y.end > y.start)
                canvas.pictureWithin({x.start, y.start, x.end - x.start, y.end - y.start}, _picture,
                                     {x.start - x.pictureStart * x.stretch, y.start - y.pictureStart * y.stretch,
                                      picture.width * x.stretch, picture.height * y.stretch},
                                     toWorld, tint);
}

// The first colour stands in the corner where the direction starts, the other one opposite.
void Panel::drawGradient(Canvas& canvas, const Transform& toWorld, Color tint) {
    Vec2 way = _fill->direction;
    float whole = std::abs(way.x) + std::abs(way.y);
    std::array<Vertex, 4> corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Vec2 at{i == 1 || i == 2 ? 1.f : 0.f, i >= 2 ? 1.f : 0.f};
        float across = way.x < 0 ? 1 - at.x : at.x, up = way.y < 0 ? 1 - at.y : at.y;
        float share = whole > 0 ? (across * std::abs(way.x) + up * std::abs(way.y)) / whole : 0;
        auto mixed = [share](int from, int to) {
            return static_cast<std::uint8_t>(
                std::lround(static_cast<float>(from) * (1 - share) + static_cast<float>(to) * share));
        };
        auto& [from, to, direction] = *_fill;
        Color color{mixed(from.r, to.r), mixed(from.g, to.g), mixed(from.b, to.b), mixed(from.a, to.a)};
        corners[i] = {toWorld.apply(Vec2{at.x * size().width, at.y * size().height}), {}, color * tint};
    }
    canvas.triangles(nullptr, corners, std::array<std::uint16_t, 6>{0, 1, 2, 0, 2, 3});
}

}  // namespace engine
