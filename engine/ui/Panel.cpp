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
    const bool isClipped = _clipping && isVisible();
    if (isClipped) canvas.pushClip({0, 0, size().width, size().height}, parentToWorld * toParent());
    Widget::visit(canvas, parentToWorld, tint);
    if (isClipped) canvas.popClip();
}

void Panel::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    Rect area{0, 0, size().width, size().height};
    const bool isPlain = _fill && _fill->from == _fill->to;
    if (isPlain)
        canvas.drawRectangle(area, toWorld, _fill->from * tint);
    else if (_fill)
        drawGradient(canvas, toWorld, tint);
    const bool hasFixedCorners = _corners > 0;
    if (hasFixedCorners)
        drawNineSlices(canvas, toWorld, tint);
    else
        canvas.drawPicture(_picture, area, toWorld, tint);  // draws nothing if there is no picture
}

namespace {

// One of the three parts of a panel's width or height: a corner, the middle, or the other corner.
struct Slice {
    float start, length;                // the part of the panel that shows the slice
    float pictureStart, pictureLength;  // where to draw the whole picture, so that its part for this slice fits
};

// Divides a panel's width, or its height, into a corner, the middle and the other corner. Only the middle is stretched,
// so the picture needs another size and place for each of these slices. Both are given for the whole picture, as
// drawPictureWithin() cuts off what is outside of the slice.
std::array<Slice, 3> sliceSide(float pictureLength, float panelLength, float cornerSize) {
    const float corner = std::min({cornerSize, pictureLength / 2, panelLength / 2});
    const float middle = panelLength - corner * 2;
    const float pictureMiddle = std::max(pictureLength - corner * 2, 0.001f);
    const float stretch = middle / pictureMiddle;
    const Slice first{.start = 0, .length = corner, .pictureStart = 0, .pictureLength = pictureLength};
    // Here, the whole picture is stretched until its middle fills the slice. Its corners grow, too, but lie outside of
    // the slice, where they are not seen. With corners of 10, a picture of 30 and a panel of 50:
    //
    //     picture  |  corner   |  middle   |  corner   |
    //             -20         10          40          70
    //     panel            |   |   slice   |   |
    //                      0  10          40  50
    const Slice stretched{.start = corner,
                          .length = middle,
                          .pictureStart = corner - corner * stretch,
                          .pictureLength = pictureLength * stretch};
    const Slice last{.start = panelLength - corner,
                     .length = corner,
                     .pictureStart = panelLength - pictureLength,
                     .pictureLength = pictureLength};
    return {first, stretched, last};
}

// How much of the gradient's second colour a corner of the panel has. For a gradient to the upper right, this is 0 at
// the bottom left ({0, 0}), 0.5 at the bottom right, and 1 at the top right ({1, 1}).
float shareOfSecondColor(Vec2 corner, Vec2 direction) {
    const float sum = std::abs(direction.x) + std::abs(direction.y);
    const bool hasDirection = sum > 0;
    if (!hasDirection) return 0;
    // How far the corner is from the side at which the gradient begins.
    const float alongX = direction.x < 0 ? 1 - corner.x : corner.x;
    const float alongY = direction.y < 0 ? 1 - corner.y : corner.y;
    return (alongX * std::abs(direction.x) + alongY * std::abs(direction.y)) / sum;
}

Color mix(Color from, Color to, float share) {
    auto mixChannel = [share](int a, int b) {
        return static_cast<std::uint8_t>(
            std::lround(static_cast<float>(a) * (1 - share) + static_cast<float>(b) * share));
    };
    return {mixChannel(from.r, to.r), mixChannel(from.g, to.g), mixChannel(from.b, to.b), mixChannel(from.a, to.a)};
}

}  // namespace

// Draws the picture in three columns and three rows: so its corners keep their size, and only the rest is stretched.
void Panel::drawNineSlices(Canvas& canvas, const Transform& toWorld, Color tint) {
    for (const Slice& column : sliceSide(_picture.size.width, size().width, _corners))
        for (const Slice& row : sliceSide(_picture.size.height, size().height, _corners)) {
            const bool isEmpty = column.length <= 0 || row.length <= 0;
            if (isEmpty) continue;
            const Rect slice{column.start, row.start, column.length, row.length};
            // The whole picture is stretched and placed anew for each slice, so that the right part of it lies there.
            // Only this part is drawn.
            const Rect wholePicture{column.pictureStart, row.pictureStart, column.pictureLength, row.pictureLength};
            canvas.drawPictureWithin(slice, _picture, wholePicture, toWorld, tint);
        }
}

void Panel::drawGradient(Canvas& canvas, const Transform& toWorld, Color tint) {
    constexpr std::array<Vec2, 4> corners{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    const auto& [from, to, direction] = *_fill;
    std::array<Vertex, 4> vertices;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec2 point{corners[i].x * size().width, corners[i].y * size().height};
        const Color color = mix(from, to, shareOfSecondColor(corners[i], direction));
        vertices[i] = {toWorld.apply(point), {}, color * tint};
    }
    constexpr std::uint16_t twoTriangles[] = {0, 1, 2, 0, 2, 3};
    canvas.drawTriangles(/*texture=*/nullptr, vertices, twoTriangles);
}

}  // namespace engine
