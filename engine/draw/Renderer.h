#pragma once
#include "engine/draw/Canvas.h"

namespace engine {

// Without a window, opens a hidden drawing surface; if that fails, logs an error once.
bool hasGraphics();

// Call this when a picture or a material has changed, or the window may have lost its content. Otherwise, drawView()
// does nothing while the nodes draw the same shapes.
void redrawView();

// 0 on failure, which is logged with `name`.
unsigned linkProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& name);

// The area of the window or of a texture where a canvas is drawn, in pixels.
struct Viewport {
    unsigned frameBuffer = 0;  // 0: the window
    int x = 0, y = 0, width = 0, height = 0;
    // True for a texture. In the window, the first row of pixels is the lowest.
    bool isTopRowFirst = false;
};

class Renderer {
public:
    static void render(const Canvas& canvas, const Viewport& viewport);

private:
    Renderer(const Canvas& canvas, const Viewport& viewport);
    void draw() const;
    void draw2D(std::span<const Canvas::Call> calls) const;
    void draw3D(std::span<const Canvas::Node3DEntry> nodes) const;
    void setClip(const Canvas::Call& call) const;
    static void setStencil(Canvas::Kind kind, int stencil);
    void useProgram(Material* material, Texture* texture) const;

    const Canvas& _canvas;
    const Viewport& _viewport;
    Transform _worldToClip;
};

}  // namespace engine
