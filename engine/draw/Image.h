#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

using Pixels = std::vector<std::uint8_t>;  // RGBA, from the top left

// Decoding and encoding of picture files, for textures and render targets. Only PNG and JPEG files are read, and none
// with more pixels than this, which take 64 MB.
constexpr int maxImagePixels = 4096 * 4096;

// Reads only the file's header. Returns nullopt when the file is not a picture or is too large.
std::optional<Size> imageSize(std::span<const std::uint8_t> file);
// The picture's size on the screen, in points. A PNG file with more than one pixel per point has it in a chunk "ptSz".
std::optional<Size> pointSize(std::span<const std::uint8_t> file);
std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file);

std::vector<std::uint8_t> encodePng(Size size, const Pixels& pixels);
std::vector<std::uint8_t> encodeJpeg(Size size, const Pixels& pixels);  // without the alpha

bool isOpaque(const Pixels& pixels);
void premultiply(Pixels& pixels);
void unpremultiply(Pixels& pixels);
// The same picture with fewer pixels. Its colours have to be premultiplied.
Pixels shrink(Pixels pixels, Size from, Size to);

}  // namespace engine
