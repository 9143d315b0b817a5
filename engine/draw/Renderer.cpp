#include "engine/draw/Renderer.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/world/Node3D.h"
#include <GLES2/gl2.h>
#include <algorithm>
#include <cstddef>
#include <cstring>

namespace engine {

namespace {

constexpr const char* ordinaryVertex = R"(
attribute vec2 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat3 u_camera;
varying vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = vec4((u_camera * vec3(a_position, 1.0)).xy, 0.0, 1.0);
    v_color = a_color;
    v_texCoord = a_texCoord;
})";

constexpr const char* ordinaryFragment = R"(
precision mediump float;
uniform sampler2D u_texture;
varying vec4 v_color;
varying highp vec2 v_texCoord;
void main() { gl_FragColor = v_color * texture2D(u_texture, v_texCoord); })";

unsigned compile(GLenum kind, const std::string& source, const std::string& name) {
    unsigned shader = glCreateShader(kind);
    // On some old phones, fragment shaders have no highp: mediump has to do there.
    int range[2], precision = 0;
    glGetShaderPrecisionFormat(kind, GL_HIGH_FLOAT, range, &precision);
    const char* texts[] = {precision ? "" : "#define highp\n", source.c_str()};
    glShaderSource(shader, std::size(texts), texts, nullptr);
    glCompileShader(shader);
    int ok = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (ok) return shader;
    char message[512] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    logWarning("The shader %s does not compile: %.*s", name.c_str(), static_cast<int>(std::strcspn(message, "\n")),
               message);
    return 0;
}

// Returns 0 when the program cannot be linked.
unsigned link(unsigned vertex, unsigned fragment, const std::string& name) {
    if (!vertex || !fragment) return 0;
    unsigned program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glBindAttribLocation(program, 0, "a_position");
    glBindAttribLocation(program, 1, "a_color");
    glBindAttribLocation(program, 2, "a_texCoord");
    glLinkProgram(program);
    int ok = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &ok);
    if (ok) return program;
    logWarning("The shader program %s does not link", name.c_str());
    return 0;
}

unsigned ordinaryProgram() {
    static GLName program;
    if (!program) program = linkProgram(ordinaryVertex, ordinaryFragment, "for pictures");
    return program;
}

unsigned programOf(const std::string& vertexFile, const std::string& fragmentFile) {
    static std::map<std::pair<std::string, std::string>, GLName> programs;
    GLName& program = programs[{vertexFile, fragmentFile}];
    if (program) return program;
    auto load = [](GLenum kind, const std::string& file) {
        auto source = readText(file);
        if (!source) logWarning("The shader %s is missing", file.c_str());
        return source ? compile(kind, *source, file) : 0;
    };
    program = link(load(GL_VERTEX_SHADER, vertexFile), load(GL_FRAGMENT_SHADER, fragmentFile), fragmentFile);
    if (!program) program = ordinaryProgram();
    return program;
}

GLName buffers[2];  // for all 2D vertices and their indices

Texture* white() {
    static auto& texture = *new RefPtr<Texture>(Texture::fromPixels(1, 1, {255, 255, 255, 255}));  // never destroyed
    return texture;
}

}  // namespace

unsigned linkProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& name) {
    return link(compile(GL_VERTEX_SHADER, vertexShader, name), compile(GL_FRAGMENT_SHADER, fragmentShader, name), name);
}

void Material::put(const std::string& uniform, const Uniform& value) {
    _uniforms[uniform] = value;
    redrawView();
}

Renderer::Renderer(const Canvas& canvas, const Viewport& viewport) : _canvas(canvas), _viewport(viewport) {
    const Rect& world = canvas._world;
    float x = 2 / world.width, y = (viewport.fromTop ? -2 : 2) / world.height;
    _worldToClip = {x, 0, 0, y, -world.centre().x * x, -world.centre().y * y};
}

void Renderer::show(const Canvas& canvas, const Viewport& viewport) {
    if (!hasGraphics()) return;
    Renderer renderer(canvas, viewport);
    glBindFramebuffer(GL_FRAMEBUFFER, viewport.frameBuffer);
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    renderer.draw();
    glDisable(GL_SCISSOR_TEST);
}

void Renderer::draw() const {
    auto upload = [](GLenum target, unsigned buffer, auto& items) {
        glBindBuffer(target, buffer);
        glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof items[0]), items.data(), GL_STREAM_DRAW);
    };
    for (GLName& buffer : buffers)
        if (!buffer) buffer.make(glGenBuffers);
    upload(GL_ARRAY_BUFFER, buffers[0], _canvas._vertices);
    upload(GL_ELEMENT_ARRAY_BUFFER, buffers[1], _canvas._indices);
    glActiveTexture(GL_TEXTURE0);

    // Alternates between the 2D calls up to the next solids, and all solids that follow each other there.
    const std::span<const Canvas::Call> calls = _canvas._calls;
    std::span<const Canvas::Solid> remainingSolids = _canvas._solids;
    std::size_t drawnCalls = 0;
    while (!remainingSolids.empty()) {
        const std::size_t callsBefore = remainingSolids.front().callsBefore;
        draw2D(calls.subspan(drawnCalls, callsBefore - drawnCalls));
        drawnCalls = callsBefore;
        auto groupEnd =
            std::ranges::find_if(remainingSolids, [=](auto& solid) { return solid.callsBefore != callsBefore; });
        draw3D({remainingSolids.begin(), groupEnd});
        remainingSolids = {groupEnd, remainingSolids.end()};
    }
    draw2D(calls.subspan(drawnCalls));
}

void Renderer::draw2D(std::span<const Canvas::Call> calls) const {
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    for (unsigned attribute : {0, 1, 2}) glEnableVertexAttribArray(attribute);
    for (const Canvas::Call& call : calls) {
        Texture* texture = call.texture ? call.texture.get() : white();
        if (!texture->glName()) continue;
        clip(call);
        useProgram(call.material, texture);
        auto bind = [&](unsigned attribute, int size, GLenum type, bool normalized, std::size_t offset) {
            glVertexAttribPointer(attribute, size, type, normalized, sizeof(Vertex),
                                  reinterpret_cast<void*>(call.firstVertex * sizeof(Vertex) + offset));
        };
        bind(0, 2, GL_FLOAT, false, offsetof(Vertex, place));
        bind(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
        bind(2, 2, GL_FLOAT, false, offsetof(Vertex, texel));
        glDrawElements(GL_TRIANGLES, static_cast<int>(call.indexCount), GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(call.firstIndex * sizeof(std::uint16_t)));
    }
    glDisable(GL_STENCIL_TEST);
    glColorMask(true, true, true, true);
}

void Renderer::clip(const Canvas::Call& call) const {
    // Whole pixels, so that neighbours neither overlap nor leave a gap.
    const Rect &world = _canvas._world, &area = call.clip.area;
    auto pixel = [](float share, int pixels) {
        return static_cast<int>(std::lround(share * static_cast<float>(pixels)));
    };
    int left = pixel((area.x - world.x) / world.width, _viewport.width);
    int right = pixel((area.right() - world.x) / world.width, _viewport.width);
    int bottom = pixel((area.y - world.y) / world.height, _viewport.height);
    int top = pixel((area.top() - world.y) / world.height, _viewport.height);
    const int firstRow = _viewport.fromTop ? _viewport.height - top : bottom;
    glScissor(_viewport.x + left, _viewport.y + firstRow, right - left, top - bottom);
    setStencil(call.kind, call.clip.stencil);
}

// `stencil` is the value that marks the inside of the present clip; 0: there is no rotated clip.
void Renderer::setStencil(Canvas::Kind kind, int stencil) {
    const bool isDrawing = kind == Canvas::Kind::Draw;
    glColorMask(isDrawing, isDrawing, isDrawing, isDrawing);
    if (isDrawing && stencil == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    constexpr unsigned allBits = 0xff;
    switch (kind) {
    case Canvas::Kind::Draw:
        glStencilFunc(GL_EQUAL, stencil, allBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        break;
    case Canvas::Kind::RaiseStencil:
        glStencilFunc(GL_EQUAL, stencil, allBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
        break;
    case Canvas::Kind::LowerStencil:
        glStencilFunc(GL_EQUAL, stencil + 1, allBits);  // as raised for the clip that ends here
        glStencilOp(GL_KEEP, GL_KEEP, GL_DECR);
        break;
    }
}

void Renderer::useProgram(Material* material, Texture* texture) const {
    if (material && !material->_program) material->_program = programOf(material->_vertexFile, material->_fragmentFile);
    unsigned program = material ? material->_program : ordinaryProgram();
    auto uniform = [program](const char* name) { return glGetUniformLocation(program, name); };
    const Transform& t = _worldToClip;
    const float camera[] = {t.a, t.b, 0, t.c, t.d, 0, t.tx, t.ty, 1};
    glUseProgram(program);
    glUniformMatrix3fv(uniform("u_camera"), 1, false, camera);
    glUniform1i(uniform("u_texture"), 0);
    glBindTexture(GL_TEXTURE_2D, texture->glName());
    if (!material) return;
    glUniform2f(uniform("u_texel"), 1 / texture->size().width, 1 / texture->size().height);
    for (auto& [name, entry] : material->_uniforms) {
        const float* value = entry.value.data();
        if (entry.width == 0) glUniform1i(uniform(name.c_str()), static_cast<int>(*value));
        if (entry.width == 1) glUniform1f(uniform(name.c_str()), *value);
        if (entry.width == 4) glUniform4fv(uniform(name.c_str()), 1, value);
    }
}

void Renderer::draw3D(std::span<const Canvas::Solid> solids) const {
    glScissor(_viewport.x, _viewport.y, _viewport.width, _viewport.height);
    glDepthMask(true);
    glClear(GL_DEPTH_BUFFER_BIT);
    for (const Canvas::Solid& solid : solids) {
        glEnable(GL_DEPTH_TEST);
        solid.node->draw3D(_worldToClip);
    }
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    constexpr unsigned attributesOf2D = 3, minAttributes = 8;  // GL has at least eight
    for (unsigned i = attributesOf2D; i < minAttributes; ++i) glDisableVertexAttribArray(i);
}

}  // namespace engine
