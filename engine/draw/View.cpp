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
bool visible = false, isOutdated = true;
int calls = 0;

// The largest rectangle of the view's proportions in a window of that size, from the top left.
Rect fit(Size into) {
    float scale = std::min(into.width / view.width, into.height / view.height);
    Size size = view * scale;
    return {(into.width - size.width) / 2, (into.height - size.height) / 2, size.width, size.height};
}

Size measured(void (*measure)(SDL_Window*, int*, int*)) {
    int width = 0, height = 0;
    if (window) measure(window, &width, &height);
    return width > 0 && height > 0 ? Size{static_cast<float>(width), static_cast<float>(height)} : view;
}

// Where the view lies in the window, in pixels from the top left.
Rect shownArea() { return fit(measured(SDL_GL_GetDrawableSize)); }

// The window's size: most of the desktop's height.
Size windowSize() {
    SDL_Rect desktop;
    if (!visible || SDL_GetDisplayUsableBounds(0, &desktop) != 0) return view;
    constexpr float share = 0.8f;
    Rect place = fit({static_cast<float>(desktop.w), static_cast<float>(desktop.h) * share});
    return {place.width, place.height};
}

// Without a display, SDL falls back to a driver that shows nothing.
bool hasDisplay() {
    std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

bool fail() {
    logError("The view cannot be opened: %s", SDL_GetError());
    return false;
}

}  // namespace

Size viewSize() { return view; }
void setViewSize(Size size) { view = size; }

bool openView(const std::string& title, bool shown, Application::GLAttributes attributes) {
    if (!shown) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail();
    visible = shown;
    if (shown && !hasDisplay()) {
        std::fputs("There is no display to open a window on. ./play --headless --script FILE plays without one.\n",
                   stderr);
        return false;
    }
    const std::pair<SDL_GLattr, int> wanted[] = {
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
    for (auto [attribute, value] : wanted) SDL_GL_SetAttribute(attribute, value);
    Size size = windowSize();
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              static_cast<int>(size.width), static_cast<int>(size.height),
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window || !SDL_GL_CreateContext(window)) return fail();
    SDL_GL_SetSwapInterval(1);
    // A watch runs at once. The event loop would first tell the game that the player is back, and it may draw then.
    SDL_AddEventWatch(
        [](void*, SDL_Event* event) {
            if (event->type == SDL_RENDER_DEVICE_RESET) ++GLName::losses;
            return 0;
        },
        nullptr);
    SDL_StopTextInput();  // keys are for an input method only while a field is edited
    return true;
}

bool isViewVisible() { return visible; }
float pixelsPerPoint() { return shownArea().width / view.width; }

bool hasGraphics() {
    static bool opened = window || openView("", false);
    return opened;
}

void redrawView() { isOutdated = true; }

void drawView() {
    if (!hasGraphics()) return;
    const Rect place = shownArea();
    static Canvas &canvas = *new Canvas, &shown = *new Canvas;  // they keep their memory from frame to frame
    canvas.begin({0, 0, view.width, view.height});
    setTextSharpness(pixelsPerPoint());
    if (Scene* scene = runningScene()) scene->visit(canvas, {}, {});
    calls = 0;
    static Rect shownAt;
    const bool isResized = std::exchange(shownAt, place) != place;
    if (!std::exchange(isOutdated, false) && !isResized && canvas == shown) return;

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    auto whole = [](float length) { return static_cast<int>(std::lround(length)); };
    Renderer::show(canvas, {0, whole(place.x), whole(place.y), whole(place.width), whole(place.height)});
    calls = canvas.drawCalls();
    SDL_GL_SwapWindow(window);
    std::swap(canvas, shown);
}

int drawCalls() { return calls; }

// Where the view lies in the window, in window coordinates: in points, from the top left.
static Rect viewInWindow() { return fit(measured(SDL_GetWindowSize)); }

Vec2 fromWindow(Vec2 point) {
    Rect place = viewInWindow();
    float scale = view.width / place.width;
    return {(point.x - place.x) * scale, view.height - (point.y - place.y) * scale};
}

void setCaretPlace(Rect caret) {
    const Rect place = viewInWindow();
    const float scale = place.width / view.width;
    auto scaled = [scale](float length) { return static_cast<int>(std::lround(length * scale)); };
    const float fromTop = view.height - caret.y - caret.height;  // world coordinates begin at the bottom
    SDL_Rect inWindow;
    inWindow.x = static_cast<int>(place.x) + scaled(caret.x);
    inWindow.y = static_cast<int>(place.y) + scaled(fromTop);
    inWindow.w = scaled(caret.width);
    inWindow.h = scaled(caret.height);
    SDL_SetTextInputRect(&inWindow);
}

}  // namespace engine
