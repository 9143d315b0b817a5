#include "engine/draw/View.h"
#include "engine/base/Log.h"
#include "engine/draw/Font.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include <GLES2/gl2.h>
#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <string_view>

namespace engine {

namespace {

Size view{640, 1136};
SDL_Window* window = nullptr;
bool visible = false;
bool isOutdated = true;  // has to be drawn again, even with the same shapes
int lastDrawCalls = 0;

// The largest rectangle in the middle of `area` that has the view's proportions.
Rect fitView(Size area) {
    float scale = std::min(area.width / view.width, area.height / view.height);
    Size size = view * scale;
    return {(area.width - size.width) / 2, (area.height - size.height) / 2, size.width, size.height};
}

// `measure` is SDL's function for pixels or for points. Without a window, the view's size counts.
Size measureWindow(void (*measure)(SDL_Window*, int*, int*)) {
    int width = 0, height = 0;
    if (window) measure(window, &width, &height);
    const bool isKnown = width > 0 && height > 0;
    return isKnown ? Size{static_cast<float>(width), static_cast<float>(height)} : view;
}

// Where the game is drawn, from the top left of the window.
Rect viewInPixels() { return fitView(measureWindow(SDL_GL_GetDrawableSize)); }

Size initialWindowSize() {
    SDL_Rect desktop;
    if (!visible || SDL_GetDisplayUsableBounds(0, &desktop) != 0) return view;
    constexpr float shareOfHeight = 0.8f;
    const Rect area = fitView({static_cast<float>(desktop.w), static_cast<float>(desktop.h) * shareOfHeight});
    return {area.width, area.height};
}

// Without a display, SDL chooses a driver that shows nothing.
bool hasDisplay() {
    std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

void logSdlError() { logError("The view cannot be opened: %s", SDL_GetError()); }

// Has to be called before the window is created.
void setGLAttributes(const Application::GLAttributes& attributes) {
    const std::pair<SDL_GLattr, int> settings[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_RED_SIZE, attributes.red},
        {SDL_GL_GREEN_SIZE, attributes.green},
        {SDL_GL_BLUE_SIZE, attributes.blue},
        {SDL_GL_ALPHA_SIZE, attributes.alpha},
        {SDL_GL_DEPTH_SIZE, attributes.depth},
        {SDL_GL_STENCIL_SIZE, attributes.stencil},
    };
    for (auto [attribute, value] : settings) SDL_GL_SetAttribute(attribute, value);
}

// When a phone has destroyed the GL context, all textures have to be uploaded again.
int noticeContextLoss(void*, SDL_Event* event) {
    if (event->type == SDL_RENDER_DEVICE_RESET) ++GLName::contextLosses;
    return 0;
}

}  // namespace

Size viewSize() { return view; }
void setViewSize(Size size) { view = size; }

static SDL_Window* createWindow(const std::string& title) {
    const Size size = initialWindowSize();
    return SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.width),
                            static_cast<int>(size.height),
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

bool openView(const std::string& title, bool shown, Application::GLAttributes attributes) {
    if (!shown) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logSdlError();
        return false;
    }
    visible = shown;
    if (shown && !hasDisplay()) {
        std::fputs("There is no display to open a window on. ./play --headless --script FILE plays without one.\n",
                   stderr);
        return false;
    }
    setGLAttributes(attributes);
    window = createWindow(title);
    if (!window || !SDL_GL_CreateContext(window)) {
        logSdlError();
        return false;
    }
    constexpr int everyScreenRefresh = 1;
    SDL_GL_SetSwapInterval(everyScreenRefresh);
    // The event loop would notice a lost context too late: when the player comes back to the app, the game may draw
    // before.
    SDL_AddEventWatch(noticeContextLoss, /*userdata=*/nullptr);
    SDL_StopTextInput();  // otherwise an input method would get all keys
    return true;
}

bool isViewVisible() { return visible; }
float pixelsPerPoint() { return viewInPixels().width / view.width; }

bool hasGraphics() {
    static const bool isOpen = window || openView("", /*visible=*/false);
    return isOpen;
}

void redrawView() { isOutdated = true; }

namespace {

struct WindowContent {
    Canvas canvas;
    Rect area;  // in the window, in pixels; the rest is black
    bool operator==(const WindowContent&) const = default;

    void show() const {
        constexpr unsigned windowBuffer = 0;
        glBindFramebuffer(GL_FRAMEBUFFER, windowBuffer);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        auto rounded = [](float length) { return static_cast<int>(std::lround(length)); };
        Renderer::render(canvas,
                         {windowBuffer, rounded(area.x), rounded(area.y), rounded(area.width), rounded(area.height)});
        SDL_GL_SwapWindow(window);
    }
};

// Kept, so that drawView() need not allocate memory in each frame. Never destroyed, as textures must not be deleted
// after the GL context.
auto& shownContent = *new WindowContent;
auto& newContent = *new WindowContent;

}  // namespace

// Called in each frame. The scene only records its shapes, which is fast. The window is drawn only if these or its size
// have changed since it was last drawn, or after redrawView().
void drawView() {
    if (!hasGraphics()) return;
    newContent.canvas.beginDrawing({0, 0, view.width, view.height});  // removes older shapes
    newContent.area = viewInPixels();
    setTextSharpness(pixelsPerPoint());
    if (Scene* scene = runningScene()) scene->visit(newContent.canvas, /*parentToWorld=*/{}, /*tint=*/{});

    const bool needsDrawing = isOutdated || newContent != shownContent;
    lastDrawCalls = needsDrawing ? newContent.canvas.drawCalls() : 0;
    if (!needsDrawing) return;
    isOutdated = false;
    newContent.show();
    std::swap(newContent, shownContent);  // the next frame compares its shapes with these
}

int drawCalls() { return lastDrawCalls; }

// In the units of SDL's mouse events: on a sharp screen, such a unit can be more than one pixel.
static Rect viewInWindow() { return fitView(measureWindow(SDL_GetWindowSize)); }

Vec2 windowToWorld(Vec2 point) {
    const Rect area = viewInWindow();
    const float scale = view.width / area.width;
    return {(point.x - area.x) * scale, view.height - (point.y - area.y) * scale};
}

// An input method, such as for Japanese, shows its suggestions beside the place where the player types.
void setCaretArea(Rect caret) {
    const Rect area = viewInWindow();
    const float scale = area.width / view.width;
    auto scaled = [scale](float length) { return static_cast<int>(std::lround(length * scale)); };
    const float fromTop = view.height - caret.y - caret.height;  // world coordinates begin at the bottom
    SDL_Rect inWindow;
    inWindow.x = static_cast<int>(area.x) + scaled(caret.x);
    inWindow.y = static_cast<int>(area.y) + scaled(fromTop);
    inWindow.w = scaled(caret.width);
    inWindow.h = scaled(caret.height);
    SDL_SetTextInputRect(&inWindow);
}

}  // namespace engine
