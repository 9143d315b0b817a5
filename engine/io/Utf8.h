#pragma once
#include <string_view>

namespace engine {

// Decodes the UTF-8 character at `at`, and advances `at` past it. A damaged one gives U+FFFD.
char32_t nextLetter(std::string_view text, std::size_t& at);

}  // namespace engine
