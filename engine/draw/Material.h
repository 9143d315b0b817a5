#pragma once
#include "engine/base/Ref.h"
#include <array>
#include <map>
#include <string>

namespace engine {

// A shader program and its uniforms, for one node or several. Attributes: position 0, colour 1, texture coordinate 2.
// The linked program is shared by all materials of the same two files. Without drawing it is only a name.
class Material : public Ref {
public:
    Material(std::string vertexFile, std::string fragmentFile);
    void set(const std::string& uniform, float value) { set(uniform, {value, 0, 0, 0}, 1); }
    void set(const std::string& uniform, int value);
    void set(const std::string& uniform, std::array<float, 4> value) { set(uniform, value, 4); }

private:
    friend class Renderer;
    struct Uniform {
        std::array<float, 4> value;
        int width;  // 1 or 4 floats; 0 for an int
    };
    void set(const std::string& uniform, std::array<float, 4> value, int width) { _uniforms[uniform] = {value, width}; }
    std::string _vertexFile, _fragmentFile;
    std::map<std::string, Uniform> _uniforms;
};

}  // namespace engine
