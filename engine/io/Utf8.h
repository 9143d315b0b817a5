#pragma once
#include <string_view>

namespace engine {

// Decodes the UTF-8 character at `position`, and moves `position` to the next character. Returns U+FFFD, the
// replacement character, if the bytes there are not valid UTF-8.
char32_t nextLetter(std::string_view text, std::size_t& position);

}  // namespace engine
