#include <cstddef>

// These functions replace those of the C library, and do nothing. SQLCipher calls them whenever it opens a database, so
// that its key is never written to the swap file. In tests, the key is no secret, and the calls would take an eighth of
// the time.
extern "C" int mlock(const void*, std::size_t) noexcept { return 0; }
extern "C" int munlock(const void*, std::size_t) noexcept { return 0; }
