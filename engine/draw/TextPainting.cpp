#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float sharpness = 1;  // how many pixels a rendered text has for each point

int toPixels(float points) { return static_cast<int>(std::lround(points * sharpness)); }

// A shape, such as the letters of a line, without its colour: how much of each pixel it covers, from 0 to 255.
struct Coverage {
    int width, height;
    std::vector<std::uint8_t> pixels;

    Coverage(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t* row(int y) { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
    const std::uint8_t* row(int y) const { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
};

// Adds rendered letters to the shape `coverage`, with their upper left corner at (left, top). Letters that reach beyond
// the shape's edges are cut off.
void addLetters(Coverage& coverage, const SDL_Surface& letters, int left, int top) {
    const int width = std::min(letters.w, coverage.width - left);
    const int height = std::min(letters.h, coverage.height - top);
    for (int y = std::max(0, -top); y < height; ++y) {
        auto* argb =
            static_cast<const std::uint32_t*>(letters.pixels) + static_cast<std::ptrdiff_t>(y) * letters.pitch / 4;
        std::uint8_t* row = coverage.row(top + y) + left;
        for (int x = 0; x < width; ++x) {
            const auto alpha = static_cast<std::uint8_t>(argb[x] >> 24);  // all letters are white
            row[x] = std::max(row[x], alpha);  // where letters overlap, the more opaque one counts
        }
    }
}

// Adds a copy of `shape`, shifted by `dx` pixels to the left and `dy` pixels upwards. With a `weight` of 256, the copy
// is as opaque as the shape.
void addShifted(Coverage& coverage, const Coverage& shape, int dx, int dy, int weight) {
    // The pixels that the shifted copy reaches. For all other pixels, the code below would read outside of `shape`.
    const int left = std::max(0, -dx), right = shape.width - std::max(0, dx);
    const int top = std::max(0, -dy), bottom = shape.height - std::max(0, dy);
    for (int y = top; y < bottom; ++y) {
        const std::uint8_t* from = shape.row(y + dy) + dx;
        std::uint8_t* to = coverage.row(y);
        // Where the copy overlaps the old content, the more opaque pixel counts.
        for (int x = left; x < right; ++x) to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x] * weight >> 8));
    }
}

// Makes the shape larger by `radius` pixels on all sides, for an outline: adds copies of it, shifted by up to that
// distance in each direction. The copies that are shifted farthest are half transparent, so that the edge is soft.
Coverage grow(const Coverage& shape, float radius) {
    Coverage result = shape;
    const int maxShift = static_cast<int>(std::ceil(radius));
    for (int dy = -maxShift; dy <= maxShift; ++dy)
        for (int dx = -maxShift; dx <= maxShift; ++dx) {
            const float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy));
            const int weight = static_cast<int>(std::clamp(radius + 1 - distance, 0.f, 1.f) * 256);
            if (weight > 0) addShifted(result, shape, dx, dy, weight);
        }
    return result;
}

// Replaces each pixel by the average of its neighbours in the row, and turns the rows into columns. So a second call
// blurs the shape in the other direction, and turns it back.
Coverage blurAndTranspose(const Coverage& shape, int radius) {
    Coverage result(shape.height, shape.width);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* row = shape.row(y);
        int sum = 0;  // the sum of all pixels from x - radius to x + radius
        // Begins to the left of the row, so that `sum` has all neighbours of the first pixel in time.
        for (int x = -radius; x < shape.width; ++x) {
            const int entering = x + radius, leaving = x - radius - 1;
            if (entering < shape.width) sum += row[entering];
            if (leaving >= 0) sum -= row[leaving];
            if (x >= 0) result.row(x)[y] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
        }
    }
    return result;
}

// Paints the shape on the picture `rgba`, shifted by `right` and `down` pixels.
void paintShape(Color color, const Coverage& shape, std::vector<std::uint8_t>& rgba, int right = 0, int down = 0) {
    // The pixels that the shifted shape reaches: `right` and `down` may be negative.
    const int firstRow = std::max(0, down), endOfRows = shape.height + std::min(0, down);
    const int firstColumn = std::max(0, right), endOfColumns = shape.width + std::min(0, right);
    for (int y = firstRow; y < endOfRows; ++y)
        for (int x = firstColumn; x < endOfColumns; ++x) {
            const int alpha = shape.row(y - down)[x - right] * color.a / 255;
            if (alpha == 0) continue;
            std::uint8_t* pixel = rgba.data() + 4 * (static_cast<std::ptrdiff_t>(y) * shape.width + x);
            const int alphaBelow = pixel[3] * (255 - alpha) / 255;  // how much of the old colour remains visible
            const int totalAlpha = alpha + alphaBelow;
            auto mix = [&](int above, int below) {
                return static_cast<std::uint8_t>((above * alpha + below * alphaBelow) / totalAlpha);
            };
            pixel[0] = mix(color.r, pixel[0]);
            pixel[1] = mix(color.g, pixel[1]);
            pixel[2] = mix(color.b, pixel[2]);
            pixel[3] = static_cast<std::uint8_t>(totalAlpha);
        }
}

// Half of the shadow's blur, since blur() has two passes in each direction.
int blurRadius(const TextPaint::Shadow& shadow) { return toPixels(static_cast<float>(shadow.blur) / 2); }

// How many pixels outline and shadow need on each side of the letters.
int marginOf(const TextPaint& paint) {
    const int margin = toPixels(static_cast<float>(paint.outlineWidth)) + 1;
    if (!paint.shadow) return margin;
    const Vec2 offset = paint.shadow->offset;
    return margin + 2 * blurRadius(*paint.shadow) + toPixels(std::max(std::abs(offset.x), std::abs(offset.y)));
}

Coverage blur(const Coverage& shape, int radius) {
    Coverage result = shape;
    if (radius <= 0) return result;
    constexpr int passes = 4;  // two along the rows, and two along the columns
    for (int pass = 0; pass < passes; ++pass) result = blurAndTranspose(result, radius);
    return result;
}

// Paints the shadow, over it the outline, and over that the letters. The shadow has the shape of the letters with their
// outline.
Texture* paintLayers(const Coverage& letters, const TextPaint& paint) {
    const float outlineWidth = static_cast<float>(paint.outlineWidth) * sharpness;  // in pixels
    const Coverage outlined = outlineWidth > 0 ? grow(letters, outlineWidth) : letters;
    std::vector<std::uint8_t> rgba(letters.pixels.size() * 4);
    if (paint.shadow) {
        const Coverage shadow = blur(outlined, blurRadius(*paint.shadow));
        const int right = toPixels(paint.shadow->offset.x);
        const int down = -toPixels(paint.shadow->offset.y);  // `offset.y` points up
        paintShape(paint.shadow->color, shadow, rgba, right, down);
    }
    if (outlineWidth > 0) paintShape(paint.outline, outlined, rgba);
    paintShape(paint.color, letters, rgba);
    return Texture::fromPixels(letters.width, letters.height, std::move(rgba));
}

// Returns how much of the empty room is to the left of a line, or above the first line: from 0 for none to 1 for all.
float shareBefore(AlignX align) {
    switch (align) {
    case AlignX::Left: return 0;
    case AlignX::Center: return 0.5f;
    default: return 1;
    }
}
float shareBefore(AlignY align) {
    switch (align) {
    case AlignY::Top: return 0;
    case AlignY::Center: return 0.5f;
    default: return 1;
    }
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

// A line of rendered letters.
struct PaintedLine {
    struct Run {  // a part of the line whose letters come from the same font
        std::unique_ptr<SDL_Surface, FreeSurface> letters;
        int left, top;  // in pixels, from the line's upper left corner
    };
    std::vector<Run> runs;
    int width = 0, height = 0;
};

// Renders the letters of a line in white: they get their colour later, in paintShape(). The font may lack some letters.
// So the line consists of runs, which are parts whose letters come from the same font.
PaintedLine paintLine(const std::string& line, const TextStyle& style) {
    PaintedLine painted;
    FontFile& file = fontNamed(style.font);
    const int size = std::max(1, toPixels(style.size));
    TTF_Font* font = file.fontInSize(size);
    if (!font) return painted;
    painted.height = TTF_FontHeight(font);
    constexpr SDL_Color white{255, 255, 255, 255};
    for (auto& run : splitByFont(line, file)) {
        TTF_Font* runFont = run.font->fontInSize(size);
        SDL_Surface* letters = TTF_RenderUTF8_Blended(runFont, run.letters.c_str(), white);
        if (!letters) continue;
        const int top = TTF_FontAscent(font) - TTF_FontAscent(runFont);  // puts all runs on the same base line
        painted.runs.push_back({std::unique_ptr<SDL_Surface, FreeSurface>(letters), painted.width, top});
        painted.width += letters->w;
    }
    return painted;
}

// Puts the lines below each other into one shape, with a margin on all sides. `width` is the width of the widest line.
Coverage joinLines(std::span<const PaintedLine> lines, int width, int margin, const TextStyle& style) {
    const float lineHeight = lineHeightOf(style) * sharpness;  // in pixels
    const int height = static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size())));
    Coverage letters(width + 2 * margin, height + 2 * margin);
    float lineTop = static_cast<float>(margin);
    for (auto& line : lines) {
        const float freeWidth = static_cast<float>(width - line.width);
        const float freeHeight = lineHeight - static_cast<float>(line.height);
        // shareBefore() is 0 for a line on the left, 0.5 for a centred one, and 1 for a line on the right.
        const int left = margin + static_cast<int>(freeWidth * shareBefore(style.alignX));
        const int top = static_cast<int>(std::lround(lineTop + freeHeight / 2));
        for (auto& run : line.runs) addLetters(letters, *run.letters, left + run.left, top + run.top);
        lineTop += lineHeight;
    }
    return letters;
}

// Renders some lines into one picture, with a margin around them for outline and shadow. The picture's area is in
// points. In it, {0, 0} is the upper left corner of the first line, and y points up.
TextPicture paintLines(std::span<const std::string> lines, const TextStyle& style, const TextPaint& paint) {
    std::vector<PaintedLine> painted;
    int width = 0;
    for (auto& line : lines) {
        painted.push_back(paintLine(line, style));
        width = std::max(width, painted.back().width);
    }
    if (width == 0) return {};

    const int margin = marginOf(paint);
    const Coverage letters = joinLines(painted, width, margin, style);
    auto points = [](int pixels) { return static_cast<float>(pixels) / sharpness; };
    const float left = -points(margin), bottom = points(margin - letters.height);
    return {frameOf(paintLayers(letters, paint)), {left, bottom, points(letters.width), points(letters.height)}};
}

}  // namespace

// Renders a text. A long text is divided into several pictures, since the size of a texture is limited.
std::vector<TextPicture> paint(const TextBlock& block, const TextStyle& style, const TextPaint& paint) {
    constexpr float maxHeight = 1024;  // the limit for one picture, in pixels
    const float lineHeight = lineHeightOf(style);
    const auto linesPerPicture =
        std::max<std::size_t>(1, static_cast<std::size_t>(maxHeight / (lineHeight * sharpness)));
    const float height = lineHeight * static_cast<float>(block.lines.size());
    const float freeHeight = block.size.height - height;
    // Where the next picture's first line begins, counted from the bottom of the text.
    float top = block.size.height - freeHeight * shareBefore(style.alignY);

    std::vector<TextPicture> pictures;
    std::span<const std::string> remaining = block.lines;
    while (!remaining.empty()) {
        const std::size_t count = std::min(linesPerPicture, remaining.size());
        TextPicture picture = paintLines(remaining.first(count), style, paint);
        const float margin = -picture.area.x;  // paintLines() puts the margin to the left of x = 0
        const float textWidth = picture.area.width - 2 * margin;
        picture.area.x += (block.size.width - textWidth) * shareBefore(style.alignX);
        picture.area.y += top;
        top -= lineHeight * static_cast<float>(count);
        if (picture.frame) pictures.push_back(std::move(picture));  // empty lines have no picture
        remaining = remaining.subspan(count);
    }
    return pictures;
}

float textSharpness() { return sharpness; }
void setTextSharpness(float pixelsPerPoint) { sharpness = pixelsPerPoint; }

}  // namespace engine
