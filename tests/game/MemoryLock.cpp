#include <cstddef>

// These replace the C library's functions. SQLCipher calls them to keep each key out of the swap file, whenever it
// opens a database. That would take an eighth of the time of long tests, whose keys are no secret.
extern "C" int mlock(const void*, std::size_t) noexcept { return 0; }
extern "C" int munlock(const void*, std::size_t) noexcept { return 0; }
