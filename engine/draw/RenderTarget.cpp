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

namespace {

// While it exists, GL draws into a texture.
struct FrameBuffer {
    GLName name, depthAndStencil;

    explicit FrameBuffer(Texture* texture) {
        name.make(glGenFramebuffers);
        glBindFramebuffer(GL_FRAMEBUFFER, name);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->glTextureId(), 0);
        depthAndStencil.make(glGenRenderbuffers);
        glBindRenderbuffer(GL_RENDERBUFFER, depthAndStencil);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, static_cast<int>(texture->size().width),
                              static_cast<int>(texture->size().height));
        for (GLenum part : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, part, GL_RENDERBUFFER, depthAndStencil);
        glClear(GL_STENCIL_BUFFER_BIT);
    }
    ~FrameBuffer() {
        name.remove(glDeleteFramebuffers);
        depthAndStencil.remove(glDeleteRenderbuffers);
    }
};

// The colours must be premultiplied.
bool writePicture(const std::string& path, Size size, std::vector<std::uint8_t> pixels) {
    const bool isPng = path.ends_with(".png");
    if (isPng) unpremultiply(pixels);
    const Bytes file = isPng ? encodePng(size, pixels) : encodeJpeg(size, pixels);
    return !file.empty() && writeFile(path, file);
}

}  // namespace

RenderTarget::RenderTarget(Size size, Color background) {
    auto wholePixels = [](float length) { return std::clamp(std::floor(length), 1.f, 4096.f); };
    _texture = make<Texture>(Size{wholePixels(size.width), wholePixels(size.height)});
    if (!hasGraphics()) return;
    _texture->upload(/*pixels=*/nullptr);
    clear(background);
}

void RenderTarget::clear(Color color) {
    if (!hasGraphics()) return;
    redrawView();                        // a sprite on the screen may show this picture
    const FrameBuffer buffer(_texture);  // while it exists, GL draws into the texture
    const float alpha = color.a / 255.f;
    const float factor = alpha / 255;  // GL wants floats, and the texture's colours are premultiplied
    glClearColor(color.r * factor, color.g * factor, color.b * factor, alpha);
    glClear(GL_COLOR_BUFFER_BIT);
}

void RenderTarget::draw(Node* node, const Transform& toTarget) {
    Canvas canvas({0, 0, size().width, size().height});
    // `toTarget` begins in the node's own space, but visit() also applies the node's position, scale and rotation. So
    // these are cancelled here.
    const Transform withoutOwn = toTarget * node->toParent().inverse();
    node->visit(canvas, withoutOwn, /*tint=*/{});
    if (!hasGraphics()) return;
    redrawView();  // a sprite on the screen may show this picture
    const FrameBuffer buffer(_texture);
    const int width = static_cast<int>(size().width), height = static_cast<int>(size().height);
    Renderer::render(canvas, {buffer.name, 0, 0, width, height, /*isTopRowFirst=*/true});
}

std::vector<std::uint8_t> RenderTarget::pixels() const {
    auto pixels = _texture->download();
    unpremultiply(pixels);
    return pixels;
}

// Fails without graphics, as nothing was drawn.
void RenderTarget::save(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved) {
    const std::string path = file.starts_with('/') ? file : writablePath() + file;
    const bool isDrawn = hasGraphics();
    std::vector<std::uint8_t> pixels = _texture->download();
    // Encoding takes long. `onSaved` is moved to the background thread and back, never copied: it may own nodes, whose
    // counts of owners must not change on two threads at once.
    runInBackground([path, size = size(), isDrawn, pixels = std::move(pixels), onSaved = std::move(onSaved)]() mutable {
        const bool ok = isDrawn && writePicture(path, size, std::move(pixels));
        if (!ok) logWarning("The picture %s cannot be saved", path.c_str());
        if (onSaved) post([ok, path, onSaved = std::move(onSaved)] { onSaved(ok, path); });
    });
}

void captureScreen(const std::string& file, std::function<void(bool ok, const std::string& path)> onSaved) {
    auto* screen = make<RenderTarget>(viewSize(), Color{0, 0, 0});
    if (Scene* scene = runningScene()) screen->draw(scene, scene->toParent());
    screen->save(file, std::move(onSaved));
}

}  // namespace engine
