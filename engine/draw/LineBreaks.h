#pragma once
#include <span>
#include <string_view>
#include <vector>

namespace engine {

// Where each line of a paragraph ends; `advances` has the width of each letter. There are never more lines than when
// each is filled to the brim, and within that number they end where a reader would end them: after a sentence or a
// phrase, and not just before the last sign or two. A number or a Latin word is cut only when it is wider than a line.
std::vector<std::size_t> endsOfLines(std::u32string_view letters, std::span<const float> advances, float width);

// Blanks at the end of a wrapped line take no room.
inline bool isBlank(char32_t letter) { return letter == U' ' || letter == U'　'; }

}  // namespace engine
