#pragma once
#include "engine/base/Ref.h"
#include "engine/draw/GLName.h"
#include <array>
#include <map>
#include <string>

namespace engine {

// A shader program and its uniforms, for one node or several. All materials with the same two files share the linked
// program, which is built on the first draw. A program that does not link is logged, and the default one is used
// instead.
//
// The inputs that any program may declare:
//   attribute vec2 a_position (0), vec4 a_color (1), vec2 a_texCoord (2)
//   uniform mat3 u_camera        from the world to the screen
//   uniform sampler2D u_texture  the picture
//   uniform vec2 u_texel         the size of one point, in texture coordinates
// Colours are premultiplied by their alpha, in the picture, in a_color and in gl_FragColor. A fragment shader takes its
// texture coordinates as `varying highp vec2`: on many phones, mediump is a pixel off in a large sheet.
class Material : public Ref {
public:
    Material(std::string vertexFile, std::string fragmentFile)
        : _vertexFile(std::move(vertexFile)), _fragmentFile(std::move(fragmentFile)) {}
    void set(const std::string& uniform, float value) { put(uniform, {{value}, 1}); }
    void set(const std::string& uniform, int value) { put(uniform, {{static_cast<float>(value)}, 0}); }
    void set(const std::string& uniform, std::array<float, 4> value) { put(uniform, {value, 4}); }

private:
    friend class Renderer;
    struct Uniform {
        std::array<float, 4> value;
        int width;  // 1 or 4 floats; 0 for an int
    };
    void put(const std::string& uniform, const Uniform& value);

    std::string _vertexFile, _fragmentFile;
    GLName _program;
    std::map<std::string, Uniform> _uniforms;
};

}  // namespace engine
