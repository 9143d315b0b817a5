#pragma once
#include <utility>

namespace engine {

// The number by which GL knows an object, such as a texture; 0 while there is no object. While another app is in front,
// a phone may destroy the GL context with all its objects. All GLNames then read 0 again, so that the code that needs
// an object makes it anew.
class GLName {
public:
    operator unsigned() const { return _loss == losses ? _name : 0; }
    GLName& operator=(unsigned name) {
        _name = name;
        _loss = losses;
        return *this;
    }

    // The arguments are glGenTextures and glDeleteTextures, or another such pair.
    void make(void (*generate)(int count, unsigned* names)) {
        unsigned name = 0;
        generate(1, &name);
        *this = name;
    }
    void remove(void (*destroy)(int count, const unsigned* names)) {
        if (const unsigned name = std::exchange(*this, {})) destroy(1, &name);
    }

    static inline unsigned losses = 0;  // how often the GL context was lost

private:
    unsigned _name = 0, _loss = 0;
};

}  // namespace engine
