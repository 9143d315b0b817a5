#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float sharpness = 1;  // pixels per point

int toPixels(float points) { return static_cast<int>(std::lround(points * sharpness)); }

// How much of each pixel a shape covers, such as the letters of a line: from 0 to 255.
struct Coverage {
    int width, height;
    std::vector<std::uint8_t> pixels;

    Coverage(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t* row(int y) { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
    const std::uint8_t* row(int y) const { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
};

// Rows or columns of pixels, from `begin` to before `end`.
struct Range {
    int begin, end;
};

Range coveredPart(int start, int shapeLength, int pictureLength) {
    return {std::max(0, start), std::min(pictureLength, start + shapeLength)};
}

// Adds letters that SDL has painted to the shape of a whole text (`coverage`). Their upper left corner comes to (left,
// top), and what lies outside is cut off. Only their shape counts: they get their colour later.
void addLetters(Coverage& coverage, const SDL_Surface& letters, int left, int top) {
    const Range rows = coveredPart(top, letters.h, coverage.height);
    const Range columns = coveredPart(left, letters.w, coverage.width);
    for (int y = rows.begin; y < rows.end; ++y) {
        // The row of `letters` that belongs here. `pitch` is a row's length in bytes, and a pixel has 4.
        auto* argb = static_cast<const std::uint32_t*>(letters.pixels) +
                     static_cast<std::ptrdiff_t>(y - top) * letters.pitch / 4;
        std::uint8_t* row = coverage.row(y);
        for (int x = columns.begin; x < columns.end; ++x) {
            const auto alpha = static_cast<std::uint8_t>(argb[x - left] >> 24);  // red, green and blue are always 255
            row[x] = std::max(row[x], alpha);  // where letters overlap, the more opaque one counts
        }
    }
}

// Adds a copy of `shape`, moved by some pixels: many copies make up the outline of a text. With a `weight` of 256, the
// copy is as opaque as the shape.
void addShifted(Coverage& coverage, const Coverage& shape, int right, int down, int weight) {
    const Range rows = coveredPart(down, shape.height, coverage.height);
    const Range columns = coveredPart(right, shape.width, coverage.width);
    for (int y = rows.begin; y < rows.end; ++y) {
        const std::uint8_t* from = shape.row(y - down);
        std::uint8_t* to = coverage.row(y);
        // Where the copies overlap, the most opaque one counts.
        for (int x = columns.begin; x < columns.end; ++x)
            to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x - right] * weight >> 8));
    }
}

// For an outline: adds copies that are shifted by up to `radius` pixels. Those up to a pixel farther are partly
// transparent, for a soft edge.
Coverage grow(const Coverage& shape, float radius) {
    Coverage result = shape;
    const int maxShift = static_cast<int>(std::ceil(radius));
    for (int down = -maxShift; down <= maxShift; ++down)
        for (int right = -maxShift; right <= maxShift; ++right) {
            const float distance = std::hypot(static_cast<float>(right), static_cast<float>(down));
            const float opacity = std::clamp(radius + 1 - distance, 0.f, 1.f);
            const int weight = static_cast<int>(opacity * 256);
            if (weight > 0) addShifted(result, shape, right, down, weight);
        }
    return result;
}

// Blurs along the rows. A second call blurs the columns, and turns the shape back.
Coverage blurAndTranspose(const Coverage& shape, int radius) {
    Coverage result(shape.height, shape.width);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* row = shape.row(y);
        int sum = 0;  // of the pixels from x - radius to x + radius, if they are in the row
        // Begins to the left of the row, to collect the neighbours of the first pixel.
        for (int x = -radius; x < shape.width; ++x) {
            const int entering = x + radius, leaving = x - radius - 1;
            if (entering < shape.width) sum += row[entering];
            if (leaving >= 0) sum -= row[leaving];
            if (x >= 0) result.row(x)[y] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
        }
    }
    return result;
}

// `pixel` is RGBA.
void paintPixel(std::uint8_t* pixel, Color color) {
    if (color.a == 0) return;
    const int alphaBelow = pixel[3] * (255 - color.a) / 255;  // how much of the old colour remains visible
    const int totalAlpha = color.a + alphaBelow;
    auto mix = [&](int above, int below) {
        return static_cast<std::uint8_t>((above * color.a + below * alphaBelow) / totalAlpha);
    };
    pixel[0] = mix(color.r, pixel[0]);
    pixel[1] = mix(color.g, pixel[1]);
    pixel[2] = mix(color.b, pixel[2]);
    pixel[3] = static_cast<std::uint8_t>(totalAlpha);
}

// Paints the shape of a text, its outline or its shadow in one colour on `rgba`, a picture of the same size. A shadow
// is moved by some pixels to the right and down, and what then lies outside of the picture is cut off.
void paintShape(Color color, const Coverage& shape, std::vector<std::uint8_t>& rgba, int right = 0, int down = 0) {
    // The rows and columns of the picture that the moved shape covers.
    const Range rows = coveredPart(down, shape.height, /*pictureLength=*/shape.height);
    const Range columns = coveredPart(right, shape.width, /*pictureLength=*/shape.width);
    for (int y = rows.begin; y < rows.end; ++y)
        for (int x = columns.begin; x < columns.end; ++x) {
            const int alpha = shape.row(y - down)[x - right] * color.a / 255;
            std::uint8_t* pixel = rgba.data() + 4 * (static_cast<std::ptrdiff_t>(y) * shape.width + x);
            paintPixel(pixel, {color.r, color.g, color.b, static_cast<std::uint8_t>(alpha)});
        }
}

// Half of the blur, since blur() has two passes in each direction.
int blurRadius(const TextPaint::Shadow& shadow) { return toPixels(static_cast<float>(shadow.blur) / 2); }

// In pixels, on each side of the letters.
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

// Paints a text in its colours: first the shadow, over it the outline, and over that the letters. `letters` tells how
// much of each pixel the letters cover.
Texture* paintLayers(const Coverage& letters, const TextPaint& paint) {
    const float outlineWidth = static_cast<float>(paint.outlineWidth) * sharpness;  // from points to pixels
    const Coverage outlined = outlineWidth > 0 ? grow(letters, outlineWidth) : letters;
    std::vector<std::uint8_t> rgba(letters.pixels.size() * 4);
    if (paint.shadow) {  // it has the shape of the letters with their outline
        const Coverage shadow = blur(outlined, blurRadius(*paint.shadow));
        const int right = toPixels(paint.shadow->offset.x);
        const int down = -toPixels(paint.shadow->offset.y);  // `offset.y` points up
        paintShape(paint.shadow->color, shadow, rgba, right, down);
    }
    if (outlineWidth > 0) paintShape(paint.outline, outlined, rgba);
    paintShape(paint.color, letters, rgba);
    return Texture::fromPixels(letters.width, letters.height, std::move(rgba));
}

// Of the free space, the share to the left of the text or, for AlignY, above it.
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

struct PaintedLine {
    struct Run {  // a part of the line whose letters come from the same font
        std::unique_ptr<SDL_Surface, FreeSurface> letters;
        int left, top;  // in pixels, from the line's upper left corner
    };
    std::vector<Run> runs;
    int width = 0, height = 0;
};

// Letters that the text's font lacks come from another font. So a line consists of runs: parts whose letters come from
// the same font.
PaintedLine paintLine(const std::string& line, const TextStyle& style) {
    PaintedLine painted;
    FontFile& mainFile = fontNamed(style.font);
    const int size = std::max(1, toPixels(style.size));
    TTF_Font* mainFont = mainFile.fontInSize(size);
    if (!mainFont) return painted;
    painted.height = TTF_FontHeight(mainFont);
    constexpr SDL_Color white{255, 255, 255, 255};  // paintShape() gives the letters their colour later
    for (auto& run : splitByFont(line, mainFile)) {
        TTF_Font* runFont = run.font->fontInSize(size);
        SDL_Surface* letters = TTF_RenderUTF8_Blended(runFont, run.letters.c_str(), white);
        if (!letters) continue;
        const int top = TTF_FontAscent(mainFont) - TTF_FontAscent(runFont);  // puts all runs on the same base line
        painted.runs.push_back({std::unique_ptr<SDL_Surface, FreeSurface>(letters), painted.width, top});
        painted.width += letters->w;
    }
    return painted;
}

// Puts the lines of a text below each other into one shape. The margin around them is for an outline and a shadow. All
// lengths are in pixels; `width` is that of the widest line.
Coverage joinLines(std::span<const PaintedLine> lines, int width, int margin, const TextStyle& style) {
    const float lineHeight = lineHeightOf(style) * sharpness;  // from points to pixels
    const int height = static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size())));
    Coverage letters(width + 2 * margin, height + 2 * margin);
    float lineTop = static_cast<float>(margin);
    for (auto& line : lines) {
        const float freeWidth = static_cast<float>(width - line.width);
        const float freeHeight = lineHeight - static_cast<float>(line.height);
        // shareBefore() is 0 for a text on the left, 0.5 for a centred one, and 1 for one on the right.
        const int left = margin + static_cast<int>(freeWidth * shareBefore(style.alignX));
        const int top = static_cast<int>(std::lround(lineTop + freeHeight / 2));
        // Letters that the text's font lacks come from another font, and so are a run of their own.
        for (auto& run : line.runs) addLetters(letters, *run.letters, left + run.left, top + run.top);
        lineTop += lineHeight;
    }
    return letters;
}

// Paints some lines of a text as one picture. `top` is the first line's upper edge, counted from the bottom of the
// text, and `textWidth` is the width of the whole text; both are in points.
TextPicture paintLines(std::span<const std::string> lines, float top, float textWidth, const TextStyle& style,
                       const TextPaint& paint) {
    std::vector<PaintedLine> painted;
    int width = 0;  // of the widest line, in pixels
    for (auto& line : lines) {
        painted.push_back(paintLine(line, style));
        width = std::max(width, painted.back().width);
    }
    if (width == 0) return {};

    // The picture is larger than the lines: outline and shadow need a margin on each side.
    const int margin = marginOf(paint);  // in pixels, as is the size of `letters`
    const Coverage letters = joinLines(painted, width, margin, style);
    auto toPoints = [](int pixels) { return static_cast<float>(pixels) / sharpness; };
    // Where the picture belongs, in points from the bottom left corner of the text:
    //
    //     +-----------+
    //     |  +-----+  |  top
    //     |  |lines|  |
    //     |  +-----+  |
    //     +-----------+  bottom
    //        left
    const float left = (textWidth - toPoints(width)) * shareBefore(style.alignX);
    const float bottom = top - toPoints(letters.height - margin);
    const Rect area{left - toPoints(margin), bottom, toPoints(letters.width), toPoints(letters.height)};
    return {frameOf(paintLayers(letters, paint)), area};
}

}  // namespace

// Paints a text from top to bottom. A long one gets several pictures, since the size of a texture is limited. Lengths
// are in points, and `sharpness` is the number of pixels per point.
std::vector<TextPicture> paintText(const TextBlock& block, const TextStyle& style, const TextPaint& paint) {
    constexpr float maxHeight = 1024;  // of a picture, in pixels
    const float lineHeight = lineHeightOf(style);
    const auto linesPerPicture =
        std::max<std::size_t>(1, static_cast<std::size_t>(maxHeight / (lineHeight * sharpness)));
    const float freeHeight = block.size.height - lineHeight * static_cast<float>(block.lines.size());
    const float freeAbove = freeHeight * shareBefore(style.alignY);  // half of it for a centred text
    // The upper edge of the next line. It counts from the bottom of the text, and so falls from line to line.
    float top = block.size.height - freeAbove;

    std::vector<TextPicture> pictures;
    std::span<const std::string> remaining = block.lines;
    while (!remaining.empty()) {
        const auto lines = remaining.first(std::min(linesPerPicture, remaining.size()));
        TextPicture picture = paintLines(lines, top, block.size.width, style, paint);
        if (picture.frame) pictures.push_back(std::move(picture));  // empty lines have no picture
        top -= lineHeight * static_cast<float>(lines.size());
        remaining = remaining.subspan(lines.size());
    }
    return pictures;
}

float textSharpness() { return sharpness; }
void setTextSharpness(float pixelsPerPoint) { sharpness = pixelsPerPoint; }

}  // namespace engine
