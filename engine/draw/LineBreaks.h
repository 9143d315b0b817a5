#pragma once
#include <span>
#include <string_view>
#include <vector>

namespace engine {

// Divides a paragraph into as few lines as possible, which end where a reader would pause, such as after a phrase. The
// last one is longer than a letter or two. `advances` has the width of each letter.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width);

// An ordinary space, or the wide one of Japanese texts.
inline bool isBlank(char32_t letter) { return letter == U' ' || letter == U'　'; }

}  // namespace engine
