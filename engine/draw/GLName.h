#pragma once
#include <utility>

namespace engine {

// The name of something on the graphics card. It is 0 until that is made, and again once a phone has taken the graphics
// away, as it may while another app is in front. So whoever makes on demand what has no name need not know of that.
class GLName {
public:
    operator unsigned() const { return _loss == losses ? _name : 0; }
    GLName& operator=(unsigned name) {
        _name = name;
        _loss = losses;
        return *this;
    }

    // With glGenTextures and glDeleteTextures, or another such pair.
    void make(void (*generate)(int count, unsigned* names)) {
        unsigned name = 0;
        generate(1, &name);
        *this = name;
    }
    void remove(void (*destroy)(int count, const unsigned* names)) {
        if (const unsigned name = std::exchange(*this, {})) destroy(1, &name);
    }

    static inline unsigned losses = 0;  // how often the graphics were taken away

private:
    unsigned _name = 0, _loss = 0;
};

}  // namespace engine
