#pragma once
#include <utility>

namespace engine {

// The name of a GL object. It reads 0 until the object is made, and again after the GL context was lost, as a phone may
// destroy it while another app is in front. So code that makes missing objects on demand also restores lost ones.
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
