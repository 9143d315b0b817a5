#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

using Pixels = std::vector<std::uint8_t>;  // RGBA, from the top left

// The largest picture that can be read takes 64 MB of memory.
constexpr int maxImagePixels = 4096 * 4096;

// These functions read PNG and JPEG files. They return nullopt if the file has another format, is damaged, or its
// picture is too large.
std::optional<Size> imageSizeInPixels(std::span<const std::uint8_t> file);  // reads only the file's header
// The size on the screen. It is smaller than the size in pixels if the picture is made for screens that have several
// pixels per point.
std::optional<Size> imageSizeInPoints(std::span<const std::uint8_t> file);
std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file);

std::vector<std::uint8_t> encodePng(Size size, const Pixels& pixels);   // the content of a PNG file
std::vector<std::uint8_t> encodeJpeg(Size size, const Pixels& pixels);  // a JPEG file has no transparency

bool isOpaque(const Pixels& pixels);
void premultiply(Pixels& pixels);    // as GL needs the colours
void unpremultiply(Pixels& pixels);  // as files need the colours
// `from` is the old size, and `to` the new one, both in pixels. The colours have to be premultiplied.
Pixels shrink(Pixels pixels, Size from, Size to);

}  // namespace engine
