#include <cstddef>

// SQLCipher keeps each key out of the swap file, and asks the system for that whenever an operation opens the file. It
// takes an eighth of a simulated life, and here the keys are no secret.
extern "C" int mlock(const void*, std::size_t) noexcept { return 0; }
extern "C" int munlock(const void*, std::size_t) noexcept { return 0; }
