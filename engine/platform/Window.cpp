#include "engine/platform/Window.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/media/AudioOutput.h"
#include "engine/platform/Application.h"
#include "engine/platform/Driver.h"
#include "engine/platform/Wheel.h"
#include "engine/scene/Touch.h"
#include "engine/ui/TextField.h"
#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>

namespace engine {

namespace {

bool showingStatistics = false, isOnScreen = true;
double litUntil = 0;  // by deviceTime()
Wheel wheel;

void showStatistics(float seconds) {
    static float passed = 0;
    static float frames = 0;
    passed += seconds;
    ++frames;
    if (passed < 1) return;
    char line[64];
    std::snprintf(line, sizeof line, "%.0f frames a second, %d draw calls", frames / passed, drawCalls());
    SDL_SetWindowTitle(SDL_GL_GetCurrentWindow(), line);
    passed = 0;
    frames = 0;
}

bool isMousePressed() { return SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK; }

// The mouse is the first finger. With the control key held a second one mirrors it at the middle of the view, to pinch.
void moveMouse(TouchPhase phase, int x, int y) {
    static bool isDown = false, pinching = false;
    // If the button was released while the window was hidden, SDL still takes it for pressed: it does not report the
    // next press, only the moves and the release.
    if (!isDown && (phase == TouchPhase::Ended || (phase == TouchPhase::Moved && isMousePressed())))
        moveMouse(TouchPhase::Began, x, y);
    if (phase != TouchPhase::Moved) isDown = phase == TouchPhase::Began;
    Vec2 world = fromWindow({static_cast<float>(x), static_cast<float>(y)});
    if (phase == TouchPhase::Began) pinching = SDL_GetModState() & KMOD_CTRL;
    queueTouch(0, phase, world);
    if (pinching) queueTouch(1, phase, Vec2{viewSize().width, viewSize().height} - world);
}

void tellWhetherOnScreen(bool isNow) {
    if (std::exchange(isOnScreen, isNow) == isNow) return;
    if (isNow) return enterForeground();
    moveMouse(TouchPhase::Cancelled, 0, 0);
    enterBackground();
}

void moveFinger(TouchPhase phase, const SDL_TouchFingerEvent& finger) {
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Vec2 place{finger.x * static_cast<float>(width), finger.y * static_cast<float>(height)};
    queueTouch(2 + static_cast<int>(finger.fingerId), phase, fromWindow(place));
}

void turnWheel(const SDL_MouseWheelEvent& event) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    wheel.turn(event.preciseY, fromWindow({static_cast<float>(x), static_cast<float>(y)}));
}

// Taps the button that closes what is in front.
void goBack() {
    for (const std::string& button : Application::instance()->backButtons())
        if (std::optional<Vec2> place = Driver::placeOf({button})) {
            queueTouch(0, TouchPhase::Began, *place);
            return queueTouch(0, TouchPhase::Ended, *place);
        }
}

void pressKey(SDL_Keycode key) {
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) goBack();
    if (key == SDLK_BACKSPACE) TextField::backspace();
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) TextField::pressReturn();
}

void handleWindow(int event) {
    redrawView();  // it may have been covered
    if (event == SDL_WINDOWEVENT_MINIMIZED || event == SDL_WINDOWEVENT_HIDDEN) tellWhetherOnScreen(false);
    if (event == SDL_WINDOWEVENT_RESTORED || event == SDL_WINDOWEVENT_SHOWN) tellWhetherOnScreen(true);
}

}  // namespace

void setShowingStatistics(bool showing) {
    if (std::exchange(showingStatistics, showing) && !showing)
        SDL_SetWindowTitle(SDL_GL_GetCurrentWindow(), Application::instance()->title().c_str());
}

void setWindowIcon(const std::string& picture) {
    std::optional<Bytes> file = readFile(picture);
    std::optional<Size> size = file ? imageSize(*file) : std::nullopt;
    std::optional<Pixels> pixels = size ? decodeImage(*file) : std::nullopt;
    if (!pixels) return;
    int width = static_cast<int>(size->width), height = static_cast<int>(size->height);
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels->data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), icon);
    SDL_FreeSurface(icon);
}

void keepScreenOn() {
    constexpr double seconds = 300;
    litUntil = deviceTime() + seconds;
}

bool takeWindowEvents() {
    // In the background there is nothing to do but to wait for the player's return.
    constexpr int longestSleep = 1000;  // milliseconds
    if (!isOnScreen) SDL_WaitEventTimeout(nullptr, longestSleep);
    for (SDL_Event event; SDL_PollEvent(&event); keepScreenOn()) {
        switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT && isOnScreen)
                moveMouse(event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended, event.button.x,
                          event.button.y);
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK && isOnScreen)
                moveMouse(TouchPhase::Moved, event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEWHEEL: turnWheel(event.wheel); break;
        case SDL_FINGERDOWN: moveFinger(TouchPhase::Began, event.tfinger); break;
        case SDL_FINGERMOTION: moveFinger(TouchPhase::Moved, event.tfinger); break;
        case SDL_FINGERUP: moveFinger(TouchPhase::Ended, event.tfinger); break;
        case SDL_TEXTINPUT: TextField::type(event.text.text); break;
        case SDL_TEXTEDITING: TextField::compose(event.edit.text); break;
        case SDL_TEXTEDITING_EXT:
            TextField::compose(event.editExt.text);
            SDL_free(event.editExt.text);
            break;
        case SDL_KEYDOWN: pressKey(event.key.keysym.sym); break;
        case SDL_WINDOWEVENT: handleWindow(event.window.event); break;
        case SDL_APP_LOWMEMORY:
            dropUnusedPictures(0);
            audio::clearCache();
            break;
        case SDL_QUIT: tellWhetherOnScreen(false); return false;
        }
    }
    deviceTime() < litUntil ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    wheel.move();
    return true;
}

float waitForNextFrame() {
    using Clock = std::chrono::steady_clock;
    static Clock::time_point due = Clock::now(), last = due;
    due += std::chrono::duration_cast<Clock::duration>(std::chrono::duration<float>(frameInterval()));
    due = std::max(due, Clock::now());
    std::this_thread::sleep_until(due);
    Clock::time_point now = Clock::now();
    float seconds = std::chrono::duration<float>(now - std::exchange(last, now)).count();
    if (showingStatistics) showStatistics(seconds);
    return std::min(seconds, 0.1f);
}

}  // namespace engine
