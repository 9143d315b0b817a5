#include "engine/draw/Image.h"
#include <SDL_image.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <string_view>

namespace engine {

namespace {

using Bytes = std::vector<std::uint8_t>;
using SdlSurface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

constexpr std::uint8_t pngStart[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};

bool isPng(std::span<const std::uint8_t> file) {
    return file.size() >= 24 && std::equal(std::begin(pngStart), std::end(pngStart), file.begin());
}

std::optional<Size> checked(std::uint32_t width, std::uint32_t height) {
    if (width == 0 || height == 0 || std::uint64_t{width} * height > mostPixels) return {};
    return Size{static_cast<float>(width), static_cast<float>(height)};
}

std::uint32_t pngNumber(std::span<const std::uint8_t> file, std::size_t at) {
    return std::uint32_t{file[at]} << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
}

// A PNG file is a sequence of chunks up to "IEND". The decoder does not notice a truncated file, and may loop forever.
bool isWholePng(std::span<const std::uint8_t> file) {
    constexpr std::size_t frame = 12;  // length, name and check sum
    for (file = file.subspan(sizeof pngStart); file.size() >= frame;) {
        if (std::memcmp(&file[4], "IEND", 4) == 0) return true;
        const std::size_t length = pngNumber(file, 0);
        if (length > file.size() - frame) return false;  // a 32-bit sum could lead back
        file = file.subspan(frame + length);
    }
    return false;
}

// A JPEG file is a sequence of segments; the start-of-frame segment holds the size.
std::optional<Size> jpegSize(std::span<const std::uint8_t> file) {
    auto number = [&](std::size_t at) { return file[at] << 8 | file[at + 1]; };
    if (file.size() < 4 || number(0) != 0xffd8) return {};
    for (std::size_t at = 2; at + 9 <= file.size() && file[at] == 0xff;) {
        int marker = file[at + 1];
        bool startsFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (startsFrame) return checked(number(at + 7), number(at + 5));
        at += marker == 0xff ? 1 : 2 + number(at + 2);
    }
    return {};
}

// The library would load them on demand, but that is not thread-safe.
void loadCodecs() { [[maybe_unused]] static const int loaded = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); }

// A surface that draws on the pixels themselves.
SdlSurface surfaceOn(const Pixels& pixels, Size size) {
    const int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width, height, 32, width * 4,
                                               SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface};
}

// Runs an encoder that writes to a stream, and returns what it wrote.
template <class Encode> Bytes encoded(Size size, const Pixels& pixels, Encode encode) {
    loadCodecs();
    const SdlSurface surface = surfaceOn(pixels, size);
    Bytes bytes;
    SDL_RWops* stream = SDL_AllocRW();
    if (!surface || !stream) return {};
    *stream = {};
    stream->hidden.unknown.data1 = &bytes;
    stream->write = [](SDL_RWops* stream, const void* data, std::size_t size, std::size_t count) {
        auto& bytes = *static_cast<Bytes*>(stream->hidden.unknown.data1);
        auto* start = static_cast<const std::uint8_t*>(data);
        bytes.insert(bytes.end(), start, start + size * count);
        return count;
    };
    // Newer versions of the library ask for the position, and seek back there before they try another encoder.
    stream->seek = [](SDL_RWops* stream, Sint64 to, int from) {
        auto& bytes = *static_cast<Bytes*>(stream->hidden.unknown.data1);
        if (from == RW_SEEK_SET) bytes.resize(static_cast<std::size_t>(to));
        return static_cast<Sint64>(bytes.size());
    };
    bool ok = encode(surface.get(), stream) == 0;
    SDL_FreeRW(stream);
    return ok ? bytes : Bytes{};
}

}  // namespace

std::optional<Size> imageSize(std::span<const std::uint8_t> file) {
    if (!isPng(file)) return jpegSize(file);
    return checked(pngNumber(file, 16), pngNumber(file, 20));
}

std::optional<Size> pointSize(std::span<const std::uint8_t> file) {
    const std::optional<Size> pixels = imageSize(file);
    constexpr std::size_t chunk = 33;  // "ptSz" is the second one, if the file has it
    constexpr std::string_view name = "ptSz";
    if (!pixels || !isPng(file) || file.size() < chunk + 16 ||
        !std::equal(name.begin(), name.end(), file.begin() + chunk + 4))
        return pixels;
    const std::optional<Size> points = checked(pngNumber(file, chunk + 8), pngNumber(file, chunk + 12));
    return points && points->width <= pixels->width && points->height <= pixels->height ? points : pixels;
}

std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file) {
    std::optional<Size> size = imageSize(file);
    if (!size || (isPng(file) && !isWholePng(file))) return {};
    loadCodecs();
    std::unique_ptr<SDL_RWops, decltype(&SDL_FreeRW)> stream(
        SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_FreeRW);
    SdlSurface decoded(isPng(file) ? IMG_LoadPNG_RW(stream.get()) : IMG_LoadJPG_RW(stream.get()), SDL_FreeSurface);
    if (!decoded || decoded->w != static_cast<int>(size->width) || decoded->h != static_cast<int>(size->height))
        return {};

    // Converted into the pixels themselves: a large picture may leave no room for another copy.
    Pixels pixels(std::size_t{4} * decoded->w * decoded->h);
    const SdlSurface surface = surfaceOn(pixels, *size);
    SDL_SetSurfaceBlendMode(decoded.get(), SDL_BLENDMODE_NONE);
    if (!surface || SDL_BlitSurface(decoded.get(), nullptr, surface.get(), nullptr) != 0) return {};
    return pixels;
}

Bytes encodePng(Size size, const Pixels& pixels) {
    return encoded(size, pixels,
                   [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
}

Bytes encodeJpeg(Size size, const Pixels& pixels) {
    return encoded(size, pixels,
                   [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SaveJPG_RW(surface, stream, 0, 90); });
}

bool isOpaque(const Pixels& pixels) {
    for (std::size_t i = 3; i < pixels.size(); i += 4)
        if (pixels[i] != 255) return false;
    return true;
}

void premultiply(Pixels& pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        int alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (int part = 0; part < 3; ++part)
            pixels[i + part] = static_cast<std::uint8_t>((pixels[i + part] * alpha + 127) / 255);
    }
}

void unpremultiply(Pixels& pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        int alpha = pixels[i + 3];
        if (alpha == 255 || alpha == 0) continue;
        for (int part = 0; part < 3; ++part)
            pixels[i + part] = static_cast<std::uint8_t>(std::min(255, (pixels[i + part] * 255 + alpha / 2) / alpha));
    }
}

// Half as many pixels each way, each of them the average of four. An odd last row or column is left out.
static Pixels halve(const Pixels& pixels, Size from, Size to) {
    const auto row = std::size_t{4} * static_cast<std::size_t>(from.width);
    const auto width = static_cast<std::size_t>(to.width), height = static_cast<std::size_t>(to.height);
    Pixels half;
    half.reserve(4 * width * height);
    for (std::size_t y = 0; y < height; ++y)
        for (std::size_t x = 0; x < width; ++x)
            for (const std::uint8_t *at = &pixels[2 * y * row + 8 * x], *end = at + 4; at != end; ++at)
                half.push_back(static_cast<std::uint8_t>((at[0] + at[4] + at[row] + at[row + 4] + 2) / 4));
    return half;
}

Pixels shrink(Pixels pixels, Size from, Size to) {
    // SDL looks at four pixels for each that it makes, and would skip all others, fine lines among them.
    while (from.width >= 2 * to.width && from.height >= 2 * to.height) {
        const Size half{std::floor(from.width / 2), std::floor(from.height / 2)};
        pixels = halve(pixels, from, half);
        from = half;
    }
    if (from == to) return pixels;
    Pixels smaller(std::size_t{4} * static_cast<std::size_t>(to.width * to.height));
    const SdlSurface large = surfaceOn(pixels, from), small = surfaceOn(smaller, to);
    if (large && small) SDL_SoftStretchLinear(large.get(), nullptr, small.get(), nullptr);
    return smaller;
}

}  // namespace engine
