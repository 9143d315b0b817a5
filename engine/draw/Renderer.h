#pragma once
#include "engine/draw/Canvas.h"

namespace engine {

// Whether there is a GL context. Opens a hidden view when there is none yet; a failure to do so is logged once.
bool hasGraphics();

// Makes the next drawView() draw even if the canvas is unchanged. To be called when the window may have lost its
// content, or a picture or a material has changed.
void redrawView();

// Builds a program from the sources of its two shaders. On failure, logs it under `name` and returns 0.
unsigned linkProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& name);

// Where a canvas is shown: a part of the window or of a frame buffer, in pixels from the bottom left corner.
struct Viewport {
    unsigned frameBuffer = 0;
    int x = 0, y = 0, width = 0, height = 0;
    bool fromTop = false;  // the first row is the top one, as in textures
};

// Sends what a Canvas has recorded to GL.
class Renderer {
public:
    static void show(const Canvas& canvas, const Viewport& viewport);

private:
    Renderer(const Canvas& canvas, const Viewport& viewport);
    void draw() const;
    void draw2D(std::span<const Canvas::Call> calls) const;
    void draw3D(std::span<const Canvas::Solid> solids) const;
    void clip(const Canvas::Call& call) const;
    static void setStencil(Canvas::Kind kind, int stencil);
    void useProgram(Material* material, Texture* texture) const;

    const Canvas& _canvas;
    const Viewport& _viewport;
    Transform _worldToClip;
};

}  // namespace engine
