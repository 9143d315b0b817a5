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
double screenOnUntil = 0;  // in deviceTime()
Wheel wheel;

// Writes the frame rate into the window's title once a second.
void updateStatistics(float seconds) {
    static float passed = 0;  // since the title was last written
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

// The mouse acts as a finger. With Ctrl, a second finger moves opposite to it, to pinch.
struct Mouse {
    bool isDown = false, isPinching = false;
} mouse;

Vec2 mouseToWorld(int x, int y) { return windowToWorld({static_cast<float>(x), static_cast<float>(y)}); }

void feedMouse(TouchPhase phase, Vec2 place) {
    feedTouch(/*finger=*/0, phase, place);
    const Vec2 opposite = Vec2{viewSize().width, viewSize().height} - place;
    if (mouse.isPinching) feedTouch(/*finger=*/1, phase, opposite);
}

void pressMouse(Vec2 place) {
    mouse.isDown = true;
    mouse.isPinching = SDL_GetModState() & KMOD_CTRL;
    feedMouse(TouchPhase::Began, place);
}

void setOnScreen(bool isShown) {
    if (isShown == isOnScreen) return;
    isOnScreen = isShown;
    if (isShown) {
        enterForeground();
    } else {
        mouse.isDown = false;  // a hidden window does not notice its release
        enterBackground();     // also cancels all touches
    }
}

void moveFinger(TouchPhase phase, const SDL_TouchFingerEvent& finger) {
    constexpr int firstId = 2;  // the mouse uses the ids 0 and 1
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Vec2 place{finger.x * static_cast<float>(width), finger.y * static_cast<float>(height)};
    feedTouch(firstId + static_cast<int>(finger.fingerId), phase, windowToWorld(place));
}

void turnWheel(const SDL_MouseWheelEvent& event) {
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    wheel.onTurned(event.preciseY, mouseToWorld(x, y));
}

void pressKey(SDL_Keycode key) {
    if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) goBack();
    if (key == SDLK_BACKSPACE) TextField::backspace();
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) TextField::finishEditing();
}

void handleWindowEvent(int event) {
    redrawView();  // another window may have covered it
    if (event == SDL_WINDOWEVENT_MINIMIZED || event == SDL_WINDOWEVENT_HIDDEN) setOnScreen(false);
    if (event == SDL_WINDOWEVENT_RESTORED || event == SDL_WINDOWEVENT_SHOWN) setOnScreen(true);
}

// Called when a mouse button was pressed or released. The left one acts like a finger that touches the screen.
void handleMouseButton(const SDL_MouseButtonEvent& event) {
    if (event.button != SDL_BUTTON_LEFT || !isOnScreen) return;  // isOnScreen: the window is not minimized or hidden
    const Vec2 place = mouseToWorld(event.x, event.y);
    if (event.type == SDL_MOUSEBUTTONDOWN) {
        pressMouse(place);
        return;
    }
    // While the window is hidden, SDL does not notice that the player releases the button. So it believes that the
    // button is still down when the player presses it again, and does not report this press, but only the next release.
    // Then the missing press is simulated here.
    if (!mouse.isDown) pressMouse(place);
    mouse.isDown = false;
    feedMouse(TouchPhase::Ended, place);
}

// Called when the mouse has moved. With the left button pressed, it acts like a finger that drags.
void dragMouse(const SDL_MouseMotionEvent& event) {
    const bool isPressed = event.state & SDL_BUTTON_LMASK;  // as far as SDL knows
    if (!isPressed || !isOnScreen) return;
    const Vec2 place = mouseToWorld(event.x, event.y);
    if (!mouse.isDown) {
        // The window was hidden while the button was pressed, which has ended the touch. If the player released the
        // button before the window came back, SDL has missed that. Only the system knows whether it is pressed now.
        const bool isReallyPressed = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
        if (!isReallyPressed) return;
        pressMouse(place);
    }
    feedMouse(TouchPhase::Moved, place);
}

void handleEvent(const SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: handleMouseButton(event.button); break;
    case SDL_MOUSEMOTION: dragMouse(event.motion); break;
    case SDL_MOUSEWHEEL: turnWheel(event.wheel); break;
    case SDL_FINGERDOWN: moveFinger(TouchPhase::Began, event.tfinger); break;
    case SDL_FINGERMOTION: moveFinger(TouchPhase::Moved, event.tfinger); break;
    case SDL_FINGERUP: moveFinger(TouchPhase::Ended, event.tfinger); break;
    case SDL_TEXTINPUT: TextField::type(event.text.text); break;
    case SDL_TEXTEDITING: TextField::compose(event.edit.text); break;  // the unfinished text of an input method
    case SDL_TEXTEDITING_EXT:
        TextField::compose(event.editExt.text);
        SDL_free(event.editExt.text);
        break;
    case SDL_KEYDOWN: pressKey(event.key.keysym.sym); break;
    case SDL_WINDOWEVENT: handleWindowEvent(event.window.event); break;
    case SDL_APP_LOWMEMORY:
        dropUnusedPictures(0);
        audio::clearCache();
        break;
    }
}

}  // namespace

void setShowingStatistics(bool showing) {
    const bool wereShowing = showingStatistics;
    showingStatistics = showing;
    if (wereShowing && !showing)
        SDL_SetWindowTitle(SDL_GL_GetCurrentWindow(), Application::instance()->title().c_str());
}

// If the picture is missing or damaged, the window keeps its usual icon.
void setWindowIcon(const std::string& picture) {
    const Bytes file = readFile(picture).value_or(Bytes());
    const std::optional<Size> size = imageSizeInPixels(file);
    std::optional<Pixels> pixels = decodeImage(file);
    if (!size || !pixels) return;
    const int width = static_cast<int>(size->width), height = static_cast<int>(size->height);
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels->data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), icon);
    SDL_FreeSurface(icon);
}

void keepScreenOn() {
    constexpr double seconds = 300;
    screenOnUntil = deviceTime() + seconds;
}

static void updateScreenSaver() {
    if (deviceTime() < screenOnUntil)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

// Called before each frame, to react to the mouse, the keys and the window. The game goes on while this returns true.
bool processWindowEvents() {
    constexpr int maxSleep = 1000;  // milliseconds
    const bool isInBackground = !isOnScreen;
    if (isInBackground) {
        // While the window is hidden, the game stands still: it sleeps until something happens.
        const bool hasEvent = SDL_WaitEventTimeout(/*event=*/nullptr, maxSleep);
        if (!hasEvent) audio::closeDevice();  // to save power; not earlier, as the sound may still be fading out
    }
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        keepScreenOn();  // the player has done something
        if (event.type == SDL_QUIT) {
            setOnScreen(false);
            return false;  // the game then ends
        }
        handleEvent(event);
    }
    updateScreenSaver();
    wheel.moveSimulatedFingers();  // the mouse wheel acts like fingers that drag a list, or pinch
    return true;
}

// Called after each frame: sleeps until it is time for the next one. Returns by how many seconds the game then goes on.
float waitForNextFrame() {
    using Clock = std::chrono::steady_clock;
    constexpr float maxSeconds = 0.1f;
    static Clock::time_point nextFrame = Clock::now(), lastFrame = nextFrame;
    const std::chrono::duration<float> interval(frameInterval());
    nextFrame += std::chrono::duration_cast<Clock::duration>(interval);
    // After a slow frame, the next one begins at once, but later ones do not hurry to catch up.
    nextFrame = std::max(nextFrame, Clock::now());
    std::this_thread::sleep_until(nextFrame);
    const Clock::time_point now = Clock::now();
    const float seconds = std::chrono::duration<float>(now - lastFrame).count();
    lastFrame = now;
    if (showingStatistics) updateStatistics(seconds);
    return std::min(seconds, maxSeconds);  // with more, animations would skip a part after a long break
}

}  // namespace engine
