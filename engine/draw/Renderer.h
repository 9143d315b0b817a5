#pragma once
#include "engine/draw/Canvas.h"

namespace engine {

// Whether GL can be used. Without a window, this opens a hidden drawing surface; if that fails, it logs an error once.
bool hasGraphics();

// Makes the next drawView() draw the window again, although the nodes draw the same shapes. Call it when a picture or a
// material has changed, or the window may have lost its content.
void redrawView();

// Builds a program from the sources of its two shaders. On failure, logs the error with `name`, and returns 0.
unsigned linkProgram(const std::string& vertexShader, const std::string& fragmentShader, const std::string& name);

// Where a canvas is drawn: an area of the window or of a texture, in pixels.
struct Viewport {
    unsigned frameBuffer = 0;  // 0: the window
    int x = 0, y = 0, width = 0, height = 0;
    // Whether the first row of pixels is the top one, as in a texture. In the window, the first row is the lowest.
    bool isTopRowFirst = false;
};

// Draws the shapes that a Canvas has recorded.
class Renderer {
public:
    static void render(const Canvas& canvas, const Viewport& viewport);

private:
    Renderer(const Canvas& canvas, const Viewport& viewport);  // called by render()
    void draw() const;                                         // draws all shapes and 3D nodes, in their order
    void draw2D(std::span<const Canvas::Call> calls) const;
    void draw3D(std::span<const Canvas::Node3DEntry> nodes) const;  // draws these nodes, the nearer ones in front
    void setClip(const Canvas::Call& call) const;                   // restricts drawing to the clip of `call`
    static void setStencil(Canvas::Kind kind, int stencil);
    void useProgram(Material* material, Texture* texture) const;  // selects the shader program for the next draw call

    const Canvas& _canvas;
    const Viewport& _viewport;
    Transform _worldToClip;
};

}  // namespace engine
