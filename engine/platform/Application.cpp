#include "engine/platform/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/media/AudioOutput.h"
#include "engine/platform/Sight.h"
#include "engine/scene/Touch.h"
#include <SDL.h>
#include <ctime>

namespace engine {

namespace {
Application* application = nullptr;
}

Application::Application() { application = this; }
Application::~Application() { application = nullptr; }
Application* Application::instance() { return application; }

// Starts the game for a test or a script, which has to play in the same way on every machine. So this first sets all
// that may differ between them.
bool launch(const SteppedRun& run) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    setenv("TZ", "JST-9", /*overwrite=*/true);
    tzset();  // localtime_r() does not read TZ by itself
    setAssetPath(run.assets);
    setWritablePath(run.data);
    holdDeviceTime(run.clock);
    seedRandom(run.seed);
    setStepped(true);
    if (!application->launched()) return false;
    step(/*seconds=*/0);  // shows the first scene
    return true;
}

void enterBackground() {
    cancelTouches();
    stopFrameLoop();
    audio::setSuspended(true);
    if (application) application->enteredBackground();
    // The less memory the game holds, the later the phone ends it. The phone cannot ask for memory meanwhile: SDL would
    // only tell of that when the player comes back.
    dropUnusedPictures(0);
    Texture::backUpTexturesWithoutFile();  // the phone may destroy them while another app is in front
}

void enterForeground() {
    startFrameLoop();
    resumeGame();  // an ad may have paused it, and have disappeared without reporting its end
    audio::setSuspended(false);
    if (application) application->willEnterForeground();
}

// Called for the Escape key and a phone's back button. Taps the button that closes the popup in front or leads back
// from the screen, as the player's finger would.
void goBack() {
    for (const std::string& button : application->backButtons()) {
        const std::optional<Vec2> place = findTouchPoint({button});  // nullopt if it is missing, or something covers it
        if (!place) continue;
        feedTouch(/*finger=*/0, TouchPhase::Began, *place);
        feedTouch(/*finger=*/0, TouchPhase::Ended, *place);
        return;
    }
}

}  // namespace engine
