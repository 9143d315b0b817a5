#pragma once
#include <span>
#include <string_view>
#include <vector>

namespace engine {

// Where each line of a paragraph ends; `advances` has the width of each letter. There are never more lines than with
// greedy wrapping. Within that number, lines end where a reader would pause, after a sentence or a phrase, and the last
// line is more than a character or two. A number or a Latin word is cut only when it is wider than a line.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width);

// Blanks at the end of a wrapped line take no room.
inline bool isBlank(char32_t letter) { return letter == U' ' || letter == U'　'; }

}  // namespace engine
