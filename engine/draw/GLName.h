#pragma once
#include <utility>

namespace engine {

// The number by which GL knows an object, such as a texture; 0 while there is no object. While another app is in front,
// a phone may destroy the GL context with all its objects. All GLNames then read 0 again, so that the code that needs
// an object makes it anew.
class GLName {
public:
    operator unsigned() const { return _lossesBefore == contextLosses ? _name : 0; }
    GLName& operator=(unsigned name) {
        _name = name;
        _lossesBefore = contextLosses;
        return *this;
    }

    // `generate` is the GL function that creates such objects, for example glGenTextures.
    void make(void (*generate)(int count, unsigned* names)) {
        unsigned name = 0;
        generate(1, &name);
        *this = name;
    }
    // `destroy` is the GL function that destroys such objects, for example glDeleteTextures.
    void remove(void (*destroy)(int count, const unsigned* names)) {
        if (const unsigned name = std::exchange(*this, {})) destroy(1, &name);
    }

    static inline unsigned contextLosses = 0;

private:
    unsigned _name = 0;
    unsigned _lossesBefore = 0;  // the value of contextLosses when the object was created
};

}  // namespace engine
