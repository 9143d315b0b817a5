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
using SdlStream = std::unique_ptr<SDL_RWops, decltype(&SDL_FreeRW)>;

constexpr std::uint8_t pngStart[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};

bool isPng(std::span<const std::uint8_t> file) {
    constexpr std::size_t minSize = 24;  // the beginning of the file, up to the picture's width and height
    return file.size() >= minSize && std::equal(std::begin(pngStart), std::end(pngStart), file.begin());
}

std::optional<Size> checkedSize(std::uint32_t width, std::uint32_t height) {
    if (width == 0 || height == 0 || std::uint64_t{width} * height > maxImagePixels) return {};
    return Size{static_cast<float>(width), static_cast<float>(height)};
}

std::uint32_t pngNumber(std::span<const std::uint8_t> file, std::size_t at) {
    return std::uint32_t{file[at]} << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
}

// The decoder does not notice that the last chunk, "IEND", is missing, and may then loop forever.
bool isCutOffPng(std::span<const std::uint8_t> file) {
    if (!isPng(file)) return false;
    // A chunk: the length of its data, its name, the data, and a check sum.
    constexpr std::size_t lengthPosition = 0, namePosition = 4, nameLength = 4, emptyChunkSize = 12;
    std::span<const std::uint8_t> rest = file.subspan(sizeof pngStart);
    while (rest.size() >= emptyChunkSize) {
        if (std::memcmp(&rest[namePosition], "IEND", nameLength) == 0) return false;
        const std::size_t dataLength = pngNumber(rest, lengthPosition);
        if (dataLength > rest.size() - emptyChunkSize) return true;
        rest = rest.subspan(emptyChunkSize + dataLength);
    }
    return true;
}

// Only frame headers have the picture's size: the kinds from 0xc0 to 0xcf, but for two kinds of tables and a reserved
// one.
bool hasPictureSize(int kind) { return kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc; }

// Nullopt if the file tells no size, or the picture has more pixels than maxImagePixels.
std::optional<Size> jpegSize(std::span<const std::uint8_t> file) {
    constexpr int fileMarker = 0xffd8;
    // In bytes, from the start of a segment.
    constexpr std::size_t markerSize = 2, heightPosition = 5, widthPosition = 7, sizeEnd = 9;
    auto number = [&](std::size_t position) { return file[position] << 8 | file[position + 1]; };
    if (file.size() < 4 || number(0) != fileMarker) return {};
    // Each segment begins with a marker (0xff and the segment's kind), and the length of what follows the marker.
    std::size_t segment = markerSize;
    while (segment + sizeEnd <= file.size() && file[segment] == 0xff) {
        const int kind = file[segment + 1];
        if (hasPictureSize(kind)) return checkedSize(number(segment + widthPosition), number(segment + heightPosition));
        const bool isFillByte = kind == 0xff;  // there may be more than one 0xff before a segment's kind
        segment += isFillByte ? 1 : markerSize + number(segment + markerSize);
    }
    return {};
}

// SDL would load them at first use, which is not safe on two threads at once.
void loadCodecs() { [[maybe_unused]] static const int loaded = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); }

// The surface shares its memory with `pixels`: drawing on it changes them, though they are const here.
SdlSurface surfaceOn(const Pixels& pixels, Size size) {
    const int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width, height, 32, width * 4,
                                               SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface};
}

// The bytes to which a stream from openStreamInto() writes.
Bytes& bytesOf(SDL_RWops* stream) { return *static_cast<Bytes*>(stream->hidden.unknown.data1); }

// SDL calls this to write to the stream.
std::size_t appendToBytes(SDL_RWops* stream, const void* data, std::size_t size, std::size_t count) {
    auto* start = static_cast<const std::uint8_t*>(data);
    bytesOf(stream).insert(bytesOf(stream).end(), start, start + size * count);
    return count;
}

// After an encoder has failed, newer versions of SDL go back to the start (RW_SEEK_SET), and try another one.
// Otherwise, SDL only asks for the position.
Sint64 rewindOrTell(SDL_RWops* stream, Sint64 to, int from) {
    if (from == RW_SEEK_SET) bytesOf(stream).resize(static_cast<std::size_t>(to));
    return static_cast<Sint64>(bytesOf(stream).size());
}

// What SDL writes is appended to `bytes`. Null if there is no memory.
SdlStream openStreamInto(Bytes& bytes) {
    SdlStream stream(SDL_AllocRW(), SDL_FreeRW);
    if (!stream) return stream;
    // SDL's encoders only write and seek, so the stream needs no other functions.
    *stream = {};
    stream->hidden.unknown.data1 = &bytes;  // for bytesOf(); SDL does not use it
    stream->write = appendToBytes;
    stream->seek = rewindOrTell;
    return stream;
}

// `encode` calls one of SDL's encoders. If that fails, there are no bytes.
template <class Encode> Bytes encodeToBytes(Size size, const Pixels& pixels, Encode encode) {
    loadCodecs();
    const SdlSurface surface = surfaceOn(pixels, size);
    Bytes bytes;
    const SdlStream stream = openStreamInto(bytes);  // unbuffered: `bytes` is complete when encode() returns
    if (!surface || !stream) return {};
    const bool isEncoded = encode(surface.get(), stream.get()) == 0;
    return isEncoded ? bytes : Bytes{};
}

}  // namespace

std::optional<Size> imageSizeInPixels(std::span<const std::uint8_t> file) {
    if (!isPng(file)) return jpegSize(file);
    constexpr std::size_t width = 16, height = 20;  // their positions in a PNG file
    return checkedSize(pngNumber(file, width), pngNumber(file, height));
}

// The size in which the game shows the picture, on sharp and coarse screens alike.
std::optional<Size> imageSizeInPoints(std::span<const std::uint8_t> file) {
    const std::optional<Size> pixels = imageSizeInPixels(file);
    if (!pixels || !isPng(file)) return pixels;
    // A picture for sharp screens has its size in points in a PNG chunk of the game's own, always the second one. This
    // chunk begins with the length of its data, its name, the width and the height: four bytes each.
    constexpr std::string_view chunkName = "ptSz";
    constexpr std::size_t chunkStart = 33;  // after the start of a PNG file (8 bytes) and its first chunk (25 bytes)
    constexpr std::size_t nameStart = chunkStart + 4, widthStart = chunkStart + 8, heightStart = chunkStart + 12;
    constexpr std::size_t sizeEnd = chunkStart + 16;
    const bool hasChunk =
        file.size() >= sizeEnd && std::equal(chunkName.begin(), chunkName.end(), file.begin() + nameStart);
    if (!hasChunk) return pixels;  // an ordinary picture has one pixel per point
    const std::optional<Size> points = checkedSize(pngNumber(file, widthStart), pngNumber(file, heightStart));
    const bool isSensible = points && points->width <= pixels->width && points->height <= pixels->height;
    return isSensible ? points : pixels;
}

static SdlSurface decodeToSurface(std::span<const std::uint8_t> file, Size sizeInHeader) {
    if (isCutOffPng(file)) return {nullptr, SDL_FreeSurface};  // SDL's PNG decoder might loop forever
    loadCodecs();
    const SdlStream stream(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), SDL_FreeRW);
    SdlSurface decoded(isPng(file) ? IMG_LoadPNG_RW(stream.get()) : IMG_LoadJPG_RW(stream.get()), SDL_FreeSurface);
    // With another size than the header's, decodeImage() could write beyond the end of its memory.
    const bool hasSizeOfHeader = decoded && decoded->w == static_cast<int>(sizeInHeader.width) &&
                                 decoded->h == static_cast<int>(sizeInHeader.height);
    if (!hasSizeOfHeader) decoded = nullptr;
    return decoded;
}

std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file) {
    const std::optional<Size> size = imageSizeInPixels(file);
    if (!size) return {};
    const SdlSurface decoded = decodeToSurface(file, *size);
    if (!decoded) return {};

    // Converts directly into `pixels`: a phone may lack the memory for another copy of a large picture.
    Pixels pixels(std::size_t{4} * decoded->w * decoded->h);
    const SdlSurface surface = surfaceOn(pixels, *size);
    SDL_SetSurfaceBlendMode(decoded.get(), SDL_BLENDMODE_NONE);  // copies transparent pixels as they are
    if (!surface || SDL_BlitSurface(decoded.get(), nullptr, surface.get(), nullptr) != 0) return {};
    return pixels;
}

Bytes encodePng(Size size, const Pixels& pixels) {
    return encodeToBytes(size, pixels, [](SDL_Surface* surface, SDL_RWops* stream) {
        return IMG_SavePNG_RW(surface, stream, /*freedst=*/0);
    });
}

Bytes encodeJpeg(Size size, const Pixels& pixels) {
    return encodeToBytes(size, pixels, [](SDL_Surface* surface, SDL_RWops* stream) {
        return IMG_SaveJPG_RW(surface, stream, /*freedst=*/0, /*quality=*/90);
    });
}

bool isOpaque(const Pixels& pixels) {
    for (std::size_t i = 3; i < pixels.size(); i += 4)
        if (pixels[i] != 255) return false;
    return true;
}

void premultiply(Pixels& pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds the quotient.
        for (std::size_t color = i; color < i + 3; ++color)
            pixels[color] = static_cast<std::uint8_t>((pixels[color] * alpha + 127) / 255);
    }
}

void unpremultiply(Pixels& pixels) {
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        if (alpha == 255 || alpha == 0) continue;
        for (std::size_t color = i; color < i + 3; ++color) {
            const int rounded = (pixels[color] * 255 + alpha / 2) / alpha;
            pixels[color] = static_cast<std::uint8_t>(std::min(255, rounded));
        }
    }
}

// Averages four pixels each, and leaves out an odd last row or column.
static Pixels halve(const Pixels& pixels, Size from, Size to) {
    constexpr std::size_t channels = 4;
    const std::size_t rowLength = channels * static_cast<std::size_t>(from.width);
    const auto width = static_cast<std::size_t>(to.width), height = static_cast<std::size_t>(to.height);
    Pixels half;
    half.reserve(channels * width * height);
    for (std::size_t y = 0; y < height; ++y)
        for (std::size_t x = 0; x < width; ++x) {
            const std::uint8_t* upperLeft = &pixels[2 * y * rowLength + 2 * x * channels];
            const std::uint8_t* lowerLeft = upperLeft + rowLength;
            for (std::size_t i = 0; i < channels; ++i) {
                const int sum = upperLeft[i] + upperLeft[i + channels] + lowerLeft[i] + lowerLeft[i + channels];
                half.push_back(static_cast<std::uint8_t>((sum + 2) / 4));
            }
        }
    return half;
}

// To save memory, long lists and coarse screens show smaller copies of large pictures. This makes such a copy.
Pixels shrink(Pixels pixels, Size from, Size to) {
    // SDL calculates each new pixel from only four old ones. It would lose fine lines if the picture were still more
    // than twice as large. So this first halves the picture as often as possible.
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
