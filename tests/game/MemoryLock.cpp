#include <cstddef>

// Replace the C library's functions, which SQLCipher calls whenever it opens a database, to keep its key out of the
// swap file. In tests, the key is no secret, and the calls would take an eighth of the time.
extern "C" int mlock(const void*, std::size_t) noexcept { return 0; }
extern "C" int munlock(const void*, std::size_t) noexcept { return 0; }
