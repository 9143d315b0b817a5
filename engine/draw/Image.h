#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

using Pixels = std::vector<std::uint8_t>;  // RGBA, from the top left

// The largest picture that can be read. Decoded, it takes 64 MB.
constexpr int maxImagePixels = 4096 * 4096;

// These functions read PNG and JPEG files. They return nullopt if the file is neither, is damaged or too large.
std::optional<Size> imageSize(std::span<const std::uint8_t> file);  // in pixels; reads only the file's header
// The picture's size on the screen, in points. It is smaller than that in pixels if the picture is made for fine
// screens.
std::optional<Size> pointSize(std::span<const std::uint8_t> file);
std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file);

std::vector<std::uint8_t> encodePng(Size size, const Pixels& pixels);
std::vector<std::uint8_t> encodeJpeg(Size size, const Pixels& pixels);  // JPEG has no transparency

bool isOpaque(const Pixels& pixels);
void premultiply(Pixels& pixels);
void unpremultiply(Pixels& pixels);
// Returns the same picture with fewer pixels. Its colours have to be premultiplied.
Pixels shrink(Pixels pixels, Size from, Size to);

}  // namespace engine
