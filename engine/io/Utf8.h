#pragma once
#include <string_view>

namespace engine {

// Decodes the UTF-8 character at `position`, and moves `position` to the next one. Returns U+FFFD, the replacement
// character, if the bytes are not valid.
char32_t nextLetter(std::string_view text, std::size_t& position);

}  // namespace engine
