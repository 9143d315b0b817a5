#pragma once
#include <utility>

namespace engine {

// The number of a GL object, such as a texture; 0 if there is none. While another app is in front, a phone may destroy
// all GL objects: their GLNames then read 0, and whoever needs an object makes it anew.
class GLName {
public:
    operator unsigned() const { return _lossesBefore == contextLosses ? _name : 0; }
    GLName& operator=(unsigned name) {
        _name = name;
        _lossesBefore = contextLosses;
        return *this;
    }

    // `generate`: such as glGenTextures.
    void make(void (*generate)(int count, unsigned* names)) {
        unsigned name = 0;
        generate(1, &name);
        *this = name;
    }
    // `destroy`: such as glDeleteTextures.
    void remove(void (*destroy)(int count, const unsigned* names)) {
        if (const unsigned name = std::exchange(*this, {})) destroy(1, &name);
    }

    static inline unsigned contextLosses = 0;

private:
    unsigned _name = 0;
    unsigned _lossesBefore = 0;
};

}  // namespace engine
