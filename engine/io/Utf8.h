#pragma once
#include <string_view>

namespace engine {

// Decodes the UTF-8 character at `position`, and advances `position` past it. Returns U+FFFD if the bytes are no valid
// character.
char32_t nextLetter(std::string_view text, std::size_t& position);

}  // namespace engine
