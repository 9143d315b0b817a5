#pragma once
#include "engine/base/Ref.h"
#include "engine/draw/GLName.h"
#include <array>
#include <map>
#include <string>
#include <variant>

namespace engine {

// A shader program for nodes, and the values of its uniforms. It is built when a node is first drawn with it. If that
// fails, the error is logged, and the node looks as it would without a material.
//
// A program may declare these inputs:
//   attribute vec2 a_position    in world coordinates
//   attribute vec4 a_color       the node's colour and opacity
//   attribute vec2 a_texCoord    the point of the picture that is shown there
//   uniform mat3 u_camera        transforms from the world to the screen
//   uniform sampler2D u_texture  the picture
//   uniform vec2 u_texel         the size of one point, in texture coordinates
// Colours are multiplied by their alpha, also in gl_FragColor. Declare texture coordinates as `varying highp vec2`: on
// many phones, mediump is a pixel off in a large picture.
class Material : public Ref {
public:
    Material(std::string vertexFile, std::string fragmentFile)
        : _vertexFile(std::move(vertexFile)), _fragmentFile(std::move(fragmentFile)) {}
    using Uniform = std::variant<int, float, std::array<float, 4>>;
    void set(const std::string& uniform, Uniform value);

private:
    friend class Renderer;
    std::string _vertexFile, _fragmentFile;
    GLName _program;
    std::map<std::string, Uniform> _uniforms;
};

}  // namespace engine
