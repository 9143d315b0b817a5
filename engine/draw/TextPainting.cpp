#include "engine/draw/Font.h"
#include "engine/draw/FontFile.h"
#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float sharpness = 1;

int pixels(float points) { return static_cast<int>(std::lround(points * sharpness)); }

// How much of each pixel a shape covers.
struct Coverage {
    int width, height;
    std::vector<std::uint8_t> pixels;

    Coverage(int width, int height)
        : width(width), height(height), pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t* row(int y) { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
    const std::uint8_t* row(int y) const { return pixels.data() + static_cast<std::ptrdiff_t>(y) * width; }
};

// Merges rendered letters into the coverage at (left, top), clipped to its bounds.
void add(Coverage& to, const SDL_Surface& letters, int left, int top) {
    int width = std::min(letters.w, to.width - left), height = std::min(letters.h, to.height - top);
    for (int y = std::max(0, -top); y < height; ++y) {
        auto* argb =
            static_cast<const std::uint32_t*>(letters.pixels) + static_cast<std::ptrdiff_t>(y) * letters.pitch / 4;
        std::uint8_t* covered = to.row(top + y) + left;
        for (int x = 0; x < width; ++x) covered[x] = std::max(covered[x], static_cast<std::uint8_t>(argb[x] >> 24));
    }
}

// The shape, grown by so many pixels all around.
Coverage grown(const Coverage& shape, float radius) {
    Coverage result = shape;
    int reach = static_cast<int>(std::ceil(radius));
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            float distance = std::hypot(static_cast<float>(dx), static_cast<float>(dy));
            int weight = static_cast<int>(std::clamp(radius + 1 - distance, 0.f, 1.f) * 256);
            if (weight == 0) continue;
            int left = std::max(0, -dx), right = shape.width - std::max(0, dx);
            for (int y = std::max(0, -dy); y < shape.height - std::max(0, dy); ++y) {
                const std::uint8_t* from = shape.row(y + dy) + dx;
                std::uint8_t* to = result.row(y);
                for (int x = left; x < right; ++x)
                    to[x] = std::max(to[x], static_cast<std::uint8_t>(from[x] * weight >> 8));
            }
        }
    return result;
}

// Averages each pixel with its neighbours in the row and transposes the result, so that two passes blur both ways.
Coverage blurredAndTurned(const Coverage& shape, int radius) {
    Coverage result(shape.height, shape.width);
    for (int y = 0; y < shape.height; ++y) {
        const std::uint8_t* from = shape.row(y);
        int sum = 0;
        for (int x = -radius; x < shape.width; ++x) {
            if (x + radius < shape.width) sum += from[x + radius];
            if (x - radius > 0) sum -= from[x - radius - 1];
            if (x >= 0) result.row(x)[y] = static_cast<std::uint8_t>(sum / (2 * radius + 1));
        }
    }
    return result;
}

// Blends `color` over `rgba` wherever the shape, shifted by `right` and `down` pixels, covers it.
void lay(Color color, const Coverage& shape, std::vector<std::uint8_t>& rgba, int right = 0, int down = 0) {
    for (int y = std::max(0, down); y < shape.height + std::min(0, down); ++y)
        for (int x = std::max(0, right); x < shape.width + std::min(0, right); ++x) {
            int alpha = shape.row(y - down)[x - right] * color.a / 255;
            if (alpha == 0) continue;
            std::uint8_t* pixel = rgba.data() + 4 * (static_cast<std::ptrdiff_t>(y) * shape.width + x);
            int below = pixel[3] * (255 - alpha) / 255, both = alpha + below;
            auto mixed = [&](int above, int under) {
                return static_cast<std::uint8_t>((above * alpha + under * below) / both);
            };
            pixel[0] = mixed(color.r, pixel[0]);
            pixel[1] = mixed(color.g, pixel[1]);
            pixel[2] = mixed(color.b, pixel[2]);
            pixel[3] = static_cast<std::uint8_t>(both);
        }
}

// How far the shadow's blur reaches: two passes each way.
int blurOf(const TextPaint::Shadow& shadow) { return pixels(static_cast<float>(shadow.blur) / 2); }

// The room that outline and shadow need around the letters.
int marginOf(const TextPaint& paint) {
    int margin = pixels(static_cast<float>(paint.outlineWidth)) + 1;
    if (!paint.shadow) return margin;
    Vec2 offset = paint.shadow->offset;
    return margin + 2 * blurOf(*paint.shadow) + pixels(std::max(std::abs(offset.x), std::abs(offset.y)));
}

Texture* colored(const Coverage& letters, const TextPaint& paint) {
    float outline = static_cast<float>(paint.outlineWidth) * sharpness;
    Coverage outlined = outline > 0 ? grown(letters, outline) : letters;
    std::vector<std::uint8_t> rgba(letters.pixels.size() * 4);
    if (auto& shadow = paint.shadow) {
        Coverage cast = outlined;
        for (int pass = 0, blur = blurOf(*shadow); pass < 4 && blur > 0; ++pass) cast = blurredAndTurned(cast, blur);
        lay(shadow->color, cast, rgba, pixels(shadow->offset.x), -pixels(shadow->offset.y));
    }
    if (outline > 0) lay(paint.outline, outlined, rgba);
    lay(paint.color, letters, rgba);
    return Texture::fromPixels(letters.width, letters.height, std::move(rgba));
}

float shareOf(AlignX align) { return align == AlignX::Left ? 0 : align == AlignX::Center ? 0.5f : 1; }
float shareOf(AlignY align) { return align == AlignY::Top ? 0 : align == AlignY::Center ? 0.5f : 1; }

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

// A rendered line: a surface for each font that it needs.
struct PaintedLine {
    struct Run {
        std::unique_ptr<SDL_Surface, FreeSurface> letters;
        int left, top;
    };
    std::vector<Run> runs;
    int width = 0, height = 0;
};

PaintedLine paintLine(const std::string& line, const TextStyle& style) {
    PaintedLine painted;
    FontFile& file = fontNamed(style.font);
    int size = std::max(1, pixels(style.size));
    TTF_Font* font = file.at(size);
    if (!font) return painted;
    painted.height = TTF_FontHeight(font);
    for (auto& run : runsOf(line, file)) {
        TTF_Font* runFont = run.font->at(size);
        SDL_Surface* letters = TTF_RenderUTF8_Blended(runFont, run.letters.c_str(), {255, 255, 255, 255});
        if (!letters) continue;
        const int top = TTF_FontAscent(font) - TTF_FontAscent(runFont);  // on one base line
        painted.runs.push_back({std::unique_ptr<SDL_Surface, FreeSurface>(letters), painted.width, top});
        painted.width += letters->w;
    }
    return painted;
}

// Renders some lines into one picture whose first letter has its upper left corner at 0, 0.
TextPicture paintLines(std::span<const std::string> lines, const TextStyle& style, const TextPaint& paint) {
    std::vector<PaintedLine> painted;
    int width = 0;
    for (auto& line : lines) width = std::max(width, painted.emplace_back(paintLine(line, style)).width);
    if (width == 0) return {};

    int margin = marginOf(paint);
    float lineHeight = lineHeightOf(style) * sharpness, top = static_cast<float>(margin);
    Coverage letters(width + 2 * margin,
                     static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size()))) + 2 * margin);
    for (auto& line : painted) {
        int left = margin + static_cast<int>(static_cast<float>(width - line.width) * shareOf(style.alignX));
        int down = static_cast<int>(std::lround(top + (lineHeight - static_cast<float>(line.height)) / 2));
        for (auto& run : line.runs) add(letters, *run.letters, left + run.left, down + run.top);
        top += lineHeight;
    }
    auto points = [](int pixels) { return static_cast<float>(pixels) / sharpness; };
    return {frameOf(colored(letters, paint)),
            {-points(margin), points(margin - letters.height), points(letters.width), points(letters.height)}};
}

}  // namespace

std::vector<TextPicture> paint(const TextBlock& block, const TextStyle& style, const TextPaint& paint) {
    constexpr float highest = 1024;  // in pixels; textures have a maximum size
    float lineHeight = lineHeightOf(style);
    auto count = std::max<std::size_t>(1, static_cast<std::size_t>(highest / (lineHeight * sharpness)));
    float height = lineHeight * static_cast<float>(block.lines.size());
    float top = block.size.height - (block.size.height - height) * shareOf(style.alignY);

    std::vector<TextPicture> pictures;
    for (std::span<const std::string> left = block.lines; !left.empty(); left = left.subspan(count)) {
        count = std::min(count, left.size());
        TextPicture picture = paintLines(left.first(count), style, paint);
        float free = block.size.width - (picture.area.width + 2 * picture.area.x);
        picture.area.x += free * shareOf(style.alignX);
        picture.area.y += top;
        top -= lineHeight * static_cast<float>(count);
        if (picture.frame) pictures.push_back(std::move(picture));
    }
    return pictures;
}

float textSharpness() { return sharpness; }
void setTextSharpness(float pixelsPerPoint) { sharpness = pixelsPerPoint; }

}  // namespace engine
