#pragma once
#include <string_view>

namespace engine {

// Decodes a UTF-8 character, and moves `position` behind it. Invalid bytes give U+FFFD, the replacement character.
char32_t nextLetter(std::string_view text, std::size_t& position);

}  // namespace engine
