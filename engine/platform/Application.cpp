#include "engine/platform/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Frame.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/media/AudioOutput.h"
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

bool launch(const SteppedRun& run) {
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    setenv("TZ", "JST-9", /*overwrite=*/true);  // a run must not depend on the machine's time zone
    tzset();                                    // localtime_r() does not read the variable by itself
    setAssetPath(run.assets);
    setWritablePath(run.data);
    holdDeviceTime(run.clock);
    seedRandom(run.seed);
    setStepped(true);
    if (!application->launched()) return false;
    step(0);
    return true;
}

void enterBackground() {
    cancelTouches();
    stopFrameLoop();
    audio::setSuspended(true);
    if (application) application->enteredBackground();
    Texture::saveAllToMemory();  // the phone may need the memory on the graphics card
}

void enterForeground() {
    startFrameLoop();
    resumeGame();  // an ad that had paused it may be gone without having reported its end
    audio::setSuspended(false);
    if (application) application->willEnterForeground();
}

}  // namespace engine
