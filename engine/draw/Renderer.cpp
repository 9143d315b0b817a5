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

void logShaderError(unsigned shader, const std::string& name) {
    char messages[512] = "";
    glGetShaderInfoLog(shader, sizeof messages, nullptr, messages);
    const int firstLineLength = static_cast<int>(std::strcspn(messages, "\n"));
    logWarning("The shader %s does not compile: %.*s", name.c_str(), firstLineLength, messages);
}

// 0 on failure, which is logged.
unsigned compile(GLenum kind, const std::string& source, const std::string& name) {
    const unsigned shader = glCreateShader(kind);
    int range[2], precision = 0;
    glGetShaderPrecisionFormat(kind, GL_HIGH_FLOAT, range, &precision);
    const bool hasHighPrecision = precision > 0;
    // Some old phones do not know `highp` in fragment shaders.
    const char* texts[] = {hasHighPrecision ? "" : "#define highp\n", source.c_str()};
    glShaderSource(shader, std::size(texts), texts, nullptr);
    glCompileShader(shader);
    int isCompiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (isCompiled) return shader;
    logShaderError(shader, name);
    return 0;
}

unsigned link(unsigned vertex, unsigned fragment, const std::string& name) {
    if (!vertex || !fragment) return 0;
    const unsigned program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    // draw2D() names the attributes by these numbers.
    glBindAttribLocation(program, 0, "a_position");
    glBindAttribLocation(program, 1, "a_color");
    glBindAttribLocation(program, 2, "a_texCoord");
    glLinkProgram(program);
    int isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return program;
    logWarning("The shader program %s does not link", name.c_str());
    return 0;
}

unsigned ordinaryProgram() {
    static GLName program;
    if (!program) program = linkProgram(ordinaryVertex, ordinaryFragment, "for pictures");
    return program;
}

// The shader program of a Material, built when a node is first drawn with it. If that fails, the ordinary program takes
// its place, and the node looks as it would without a material.
unsigned programOf(const std::string& vertexFile, const std::string& fragmentFile) {
    static std::map<std::pair<std::string, std::string>, GLName> programs;
    GLName& program = programs[{vertexFile, fragmentFile}];
    if (program) return program;
    auto compileFile = [](GLenum kind, const std::string& file) {
        auto source = readText(file);
        if (!source) logWarning("The shader %s is missing", file.c_str());
        return source ? compile(kind, *source, file) : 0;
    };
    const unsigned vertexShader = compileFile(GL_VERTEX_SHADER, vertexFile);
    const unsigned fragmentShader = compileFile(GL_FRAGMENT_SHADER, fragmentFile);
    program = link(vertexShader, fragmentShader, /*name=*/fragmentFile);  // 0 if a shader is missing or broken
    if (!program) program = ordinaryProgram();  // can be shared, as programs are never deleted
    return program;
}

GLName vertexBuffer, indexBuffer;  // of all 2D shapes of a canvas

// For plain colours, which then need no shader program of their own. Never destroyed: textures must not be deleted
// after the GL context, which is gone when the process ends.
Texture* whiteTexture() {
    static auto& texture = *new RefPtr<Texture>(Texture::fromPixels(1, 1, {255, 255, 255, 255}));
    return texture;
}

}  // namespace

unsigned linkProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& name) {
    return link(compile(GL_VERTEX_SHADER, vertexShader, name), compile(GL_FRAGMENT_SHADER, fragmentShader, name), name);
}

void Material::set(const std::string& uniform, Uniform value) {
    _uniforms[uniform] = value;
    redrawView();
}

// GL's coordinates run from -1 to 1, with 0 in the middle of the viewport.
Renderer::Renderer(const Canvas& canvas, const Viewport& viewport) : _canvas(canvas), _viewport(viewport) {
    const Rect& world = canvas._world;
    float x = 2 / world.width, y = (viewport.isTopRowFirst ? -2 : 2) / world.height;
    _worldToClip = {x, 0, 0, y, -world.centre().x * x, -world.centre().y * y};
}

void Renderer::render(const Canvas& canvas, const Viewport& viewport) {
    if (!hasGraphics()) return;
    Renderer renderer(canvas, viewport);
    glBindFramebuffer(GL_FRAMEBUFFER, viewport.frameBuffer);
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);  // all colours are premultiplied
    glEnable(GL_SCISSOR_TEST);
    renderer.draw();
    glDisable(GL_SCISSOR_TEST);
}

template <class Item> static void fillBuffer(GLenum target, GLName& buffer, const std::vector<Item>& items) {
    if (!buffer) buffer.make(glGenBuffers);
    glBindBuffer(target, buffer);
    glBufferData(target, static_cast<GLsizeiptr>(items.size() * sizeof(Item)), items.data(), GL_STREAM_DRAW);
}

// Draws everything in its order: the 2D draw calls up to the next 3D node, then all 3D nodes that directly follow each
// other, and so on.
void Renderer::draw() const {
    fillBuffer(GL_ARRAY_BUFFER, vertexBuffer, _canvas._vertices);
    fillBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer, _canvas._indices);
    glActiveTexture(GL_TEXTURE0);

    const std::span<const Canvas::Call> calls = _canvas._calls;
    std::span<const Canvas::Node3DEntry> remainingNodes = _canvas._nodes3D;
    std::size_t drawnCalls = 0;
    while (!remainingNodes.empty()) {
        const std::size_t callsBefore = remainingNodes.front().callsBefore;
        draw2D(calls.subspan(drawnCalls, callsBefore - drawnCalls));
        drawnCalls = callsBefore;
        // 3D nodes with the same `callsBefore` have no 2D draw call between them.
        auto groupEnd =
            std::ranges::find_if(remainingNodes, [=](auto& entry) { return entry.callsBefore != callsBefore; });
        draw3D({remainingNodes.begin(), groupEnd});
        remainingNodes = {groupEnd, remainingNodes.end()};
    }
    draw2D(calls.subspan(drawnCalls));
}

void Renderer::draw2D(std::span<const Canvas::Call> calls) const {
    constexpr unsigned position = 0, color = 1, texCoord = 2;  // the numbers that link() has given to the attributes
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    for (unsigned attribute : {position, color, texCoord}) glEnableVertexAttribArray(attribute);
    for (const Canvas::Call& call : calls) {
        Texture* texture = call.texture ? call.texture.get() : whiteTexture();
        const bool isDamaged = texture->glTextureId() == 0;
        if (isDamaged) continue;
        setClip(call);
        useProgram(call.material, texture);
        // Points to the call's first vertex, as the indices of each call count from there.
        auto bind = [&](unsigned attribute, int count, GLenum type, bool isNormalized, std::size_t offset) {
            glVertexAttribPointer(attribute, count, type, isNormalized, sizeof(Vertex),
                                  reinterpret_cast<void*>(call.firstVertex * sizeof(Vertex) + offset));
        };
        bind(position, 2, GL_FLOAT, /*isNormalized=*/false, offsetof(Vertex, position));
        bind(color, 4, GL_UNSIGNED_BYTE, /*isNormalized=*/true, offsetof(Vertex, color));
        bind(texCoord, 2, GL_FLOAT, /*isNormalized=*/false, offsetof(Vertex, texCoord));
        glDrawElements(GL_TRIANGLES, static_cast<int>(call.indexCount), GL_UNSIGNED_SHORT,
                       reinterpret_cast<void*>(call.firstIndex * sizeof(std::uint16_t)));
    }
    // Resets what setClip() may have changed for the last call.
    glDisable(GL_STENCIL_TEST);
    glColorMask(true, true, true, true);
}

namespace {

struct PixelArea {
    int x, y, width, height;
};

// `world` is the area that the viewport shows.
PixelArea pixelAreaOf(const Rect& part, const Rect& world, const Viewport& viewport) {
    // Rounded, so that two areas side by side neither overlap nor leave a gap.
    auto pixel = [](float share, int pixels) {
        return static_cast<int>(std::lround(share * static_cast<float>(pixels)));
    };
    const int left = pixel((part.x - world.x) / world.width, viewport.width);
    const int right = pixel((part.right() - world.x) / world.width, viewport.width);
    const int bottom = pixel((part.y - world.y) / world.height, viewport.height);
    const int top = pixel((part.top() - world.y) / world.height, viewport.height);
    const int firstRow = viewport.isTopRowFirst ? viewport.height - top : bottom;
    return {viewport.x + left, viewport.y + firstRow, right - left, top - bottom};
}

}  // namespace

// glScissor() clips to a rectangle, and the stencil buffer to the overlap of all rotated clips.
void Renderer::setClip(const Canvas::Call& call) const {
    const auto [x, y, width, height] = pixelAreaOf(call.clip.area, _canvas._world, _viewport);
    glScissor(x, y, width, height);
    setStencil(call.kind, call.clip.stencil);
}

// Lets shapes appear only inside of all rotated clips, as GL itself only clips to upright rectangles. Its stencil
// buffer counts for each pixel how many rotated clips it is in. `stencil` is the number of all present ones, without a
// clip that is just beginning or ending.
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
    case Canvas::Kind::Draw:  // only on pixels that are in all present clips
        glStencilFunc(GL_EQUAL, stencil, allBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        break;
    case Canvas::Kind::RaiseStencil:  // a clip begins: in it, the number rises from `stencil` to `stencil` + 1
        glStencilFunc(GL_EQUAL, stencil, allBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
        break;
    case Canvas::Kind::LowerStencil:  // a clip ends: in its area, the stencil buffer falls back to `stencil`
        glStencilFunc(GL_EQUAL, stencil + 1, allBits);
        glStencilOp(GL_KEEP, GL_KEEP, GL_DECR);
        break;
    }
}

namespace {

void setUniform(int location, int value) { glUniform1i(location, value); }
void setUniform(int location, float value) { glUniform1f(location, value); }
void setUniform(int location, const std::array<float, 4>& value) { glUniform4fv(location, /*count=*/1, value.data()); }

}  // namespace

void Renderer::useProgram(Material* material, Texture* texture) const {
    if (material && !material->_program) material->_program = programOf(material->_vertexFile, material->_fragmentFile);
    const unsigned program = material ? material->_program : ordinaryProgram();
    auto find = [program](const char* uniform) { return glGetUniformLocation(program, uniform); };
    const Transform& t = _worldToClip;
    const float camera[] = {t.a, t.b, 0, t.c, t.d, 0, t.tx, t.ty, 1};
    glUseProgram(program);
    glUniformMatrix3fv(find("u_camera"), /*count=*/1, /*transpose=*/false, camera);
    glUniform1i(find("u_texture"), /*unit=*/0);
    glBindTexture(GL_TEXTURE_2D, texture->glTextureId());
    if (!material) return;  // the ordinary program has no other uniforms
    glUniform2f(find("u_texel"), 1 / texture->size().width, 1 / texture->size().height);
    for (auto& [name, uniform] : material->_uniforms) {
        const int location = find(name.c_str());
        std::visit([location](const auto& value) { setUniform(location, value); }, uniform);
    }
}

void Renderer::draw3D(std::span<const Canvas::Node3DEntry> nodes) const {
    glScissor(_viewport.x, _viewport.y, _viewport.width, _viewport.height);
    glDepthMask(true);
    glClear(GL_DEPTH_BUFFER_BIT);  // else nodes that were drawn earlier could cover these
    glEnable(GL_DEPTH_TEST);
    for (const Canvas::Node3DEntry& entry : nodes) entry.node->draw3D(_worldToClip);
    glDisable(GL_DEPTH_TEST);
    // The nodes may have enabled these, but draw2D() does not use them. Every device has at least eight attributes.
    glDisable(GL_CULL_FACE);
    constexpr unsigned attributesOf2D = 3, minAttributes = 8;
    for (unsigned i = attributesOf2D; i < minAttributes; ++i) glDisableVertexAttribArray(i);
}

}  // namespace engine
