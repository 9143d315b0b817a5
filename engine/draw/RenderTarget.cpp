#include "engine/draw/RenderTarget.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <algorithm>

namespace engine {

RenderTarget::RenderTarget(Size size, Color background) {
    auto whole = [](float length) { return std::clamp(std::floor(length), 1.f, 4096.f); };
    _texture = make<Texture>(Size{whole(size.width), whole(size.height)});
    if (!hasGraphics()) return;
    _texture->upload(nullptr);
    glGenFramebuffers(1, &_frameBuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture->glName(), 0);
    glGenRenderbuffers(1, &_depthAndStencil);
    glBindRenderbuffer(GL_RENDERBUFFER, _depthAndStencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, static_cast<int>(this->size().width),
                          static_cast<int>(this->size().height));
    for (GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, _depthAndStencil);
    clear(background);
}

RenderTarget::~RenderTarget() {
    if (!_frameBuffer) return;
    glDeleteFramebuffers(1, &_frameBuffer);
    glDeleteRenderbuffers(1, &_depthAndStencil);
}

void RenderTarget::clear(Color color) {
    if (!_frameBuffer) return;
    redrawView();
    float alpha = color.a / 255.f, part = alpha / 255;
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glClearColor(color.r * part, color.g * part, color.b * part, alpha);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void RenderTarget::draw(Node* node, const Transform& toTarget) {
    Canvas canvas({0, 0, size().width, size().height});
    node->visit(canvas, toTarget * node->toParent().inverse(), {});
    redrawView();
    Renderer::show(canvas, {_frameBuffer, 0, 0, static_cast<int>(size().width), static_cast<int>(size().height), true});
}

std::vector<std::uint8_t> RenderTarget::premultipliedPixels() const {
    int width = static_cast<int>(size().width), height = static_cast<int>(size().height);
    std::vector<std::uint8_t> pixels(std::size_t{4} * width * height);
    if (!_frameBuffer) return pixels;
    glBindFramebuffer(GL_FRAMEBUFFER, _frameBuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

std::vector<std::uint8_t> RenderTarget::pixels() const {
    auto pixels = premultipliedPixels();
    unpremultiply(pixels);
    return pixels;
}

void RenderTarget::save(const std::string& file, std::function<void(bool ok, const std::string& path)> saved) {
    // What is on the screen moves on while the picture is encoded. `saved` is only ever moved: what it holds may be
    // counted on the main thread alone.
    runInBackground([path = file.starts_with('/') ? file : writablePath() + file, size = size(),
                     pixels = premultipliedPixels(), isDrawn = _frameBuffer != 0, saved = std::move(saved)]() mutable {
        const bool isPng = path.ends_with(".png");
        if (isPng) unpremultiply(pixels);
        const auto bytes = isPng ? encodePng(size, pixels) : encodeJpeg(size, pixels);
        const bool ok = isDrawn && !bytes.empty() && writeFile(path, bytes);
        if (!ok) logWarning("The picture %s cannot be saved", path.c_str());
        if (saved) post([ok, path, saved = std::move(saved)] { saved(ok, path); });
    });
}

void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> saved) {
    auto* screen = make<RenderTarget>(viewSize(), Color{0, 0, 0});
    if (Scene* scene = runningScene()) screen->draw(scene, scene->toParent());
    screen->save(file, std::move(saved));
}

}  // namespace engine
