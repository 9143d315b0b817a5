#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace engine {

using Pixels = std::vector<std::uint8_t>;  // RGBA, from the top left

// Such a picture takes 64 MB.
constexpr int maxImagePixels = 4096 * 4096;

// For PNG and JPEG files; nullopt if the file is neither, or damaged, or its picture is too large.
std::optional<Size> imageSizeInPixels(std::span<const std::uint8_t> file);  // reads only the header
// Smaller than in pixels if the picture is for sharp screens, which have several pixels per point.
std::optional<Size> imageSizeInPoints(std::span<const std::uint8_t> file);
std::optional<Pixels> decodeImage(std::span<const std::uint8_t> file);

std::vector<std::uint8_t> encodePng(Size size, const Pixels& pixels);
std::vector<std::uint8_t> encodeJpeg(Size size, const Pixels& pixels);

bool isOpaque(const Pixels& pixels);
void premultiply(Pixels& pixels);    // as GL needs them
void unpremultiply(Pixels& pixels);  // as files need them
// Sizes are in pixels. The colours have to be premultiplied.
Pixels shrink(Pixels pixels, Size from, Size to);

}  // namespace engine
