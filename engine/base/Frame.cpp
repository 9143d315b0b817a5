#include "engine/base/Frame.h"
#include "engine/base/Clock.h"
#include "engine/base/FrameParts.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <vector>

namespace engine {

namespace {

// The state that other threads use. Never destroyed: those threads may outlive the statics.
struct Shared {
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    struct Delayed {
        double time;  // when it is due, in game time
        std::function<void()> function;
    };
    std::vector<Delayed> delayed;  // by time
    double gameTime = 0;
    int outstanding = 0;  // how many Outstanding objects exist
    std::condition_variable nothingOutstanding;
};
Shared& shared = *new Shared;

std::atomic<bool> isPaused = false;
bool isLoopRunning = true, isStepped = true;
float interval = 1 / 60.f;
unsigned frame = 0;
double frameStart = 0, secondsSinceLast = 0;
std::function<void()> drawer;
thread_local bool isFrameWorking = false;     // on the main thread, from the start of a frame until runFrameEnd()
std::vector<std::function<void()>> frameEnd;  // from runAtFrameEnd()

void waitForOutstanding() {
    static bool gaveUp = false;  // then later frames do not wait either, until the late work has ended
    std::unique_lock lock(shared.mutex);
    if (shared.outstanding == 0) gaveUp = false;
    if (gaveUp) return;
    // Longer than a request takes by its own limits, even on a busy machine. The error ends the script or the test.
    constexpr std::chrono::seconds patience(120);
    gaveUp = !shared.nothingOutstanding.wait_for(lock, patience, [] { return shared.outstanding == 0; });
    if (gaveUp) logError("An answer did not come in %d seconds", static_cast<int>(patience.count()));
}

void moveDueFunctions(std::vector<std::function<void()>>& due, float seconds) {
    std::lock_guard lock(shared.mutex);
    shared.gameTime += seconds;
    due.swap(shared.posted);
    auto& delayed = shared.delayed;
    while (!delayed.empty() && delayed.front().time <= shared.gameTime) {
        due.push_back(std::move(delayed.front().function));
        delayed.erase(delayed.begin());
    }
}

void runPosted(float seconds) {
    static std::vector<std::function<void()>> due;  // static, so that a frame without posts allocates no memory
    moveDueFunctions(due, seconds);
    for (auto& function : due) {
        function();
        function = nullptr;  // releases what it holds before the next one runs
    }
    due.clear();
}

void runFrameEnd() {
    isFrameWorking = false;  // first, since what these functions do must not wait for another end
    for (auto& function : std::exchange(frameEnd, {})) function();
}

}  // namespace

void step(float seconds) {
    if (!isLoopRunning) return;
    if (isStepped) waitForOutstanding();
    ++frame;
    advanceHeldClock(seconds);
    const double now = deviceTime();
    secondsSinceLast = now - frameStart;
    frameStart = now;
    isFrameWorking = true;
    runPosted(seconds);
    deliverTouches();
    if (!isPaused) stepActions(seconds);
    if (!isPaused) stepTimers(seconds);  // an action may have paused the game
    switchScenes();
    runFrameEnd();
    if (drawer) drawer();
    drainReleasePool();
}

bool runAtFrameEnd(std::function<void()> function) {
    if (isFrameWorking) frameEnd.push_back(std::move(function));
    return isFrameWorking;
}

unsigned frameNumber() { return frame; }
double secondsSinceLastFrame() { return secondsSinceLast; }
void setStepped(bool value) { isStepped = value; }
void setFrameDrawer(std::function<void()> draw) { drawer = std::move(draw); }
bool isEveryFrameDrawn() { return drawer != nullptr; }
float frameInterval() { return interval; }
void setFrameInterval(float seconds) { interval = seconds; }
void stopFrameLoop() { isLoopRunning = false; }
void startFrameLoop() { isLoopRunning = true; }
void pauseGame() { isPaused = true; }
void resumeGame() { isPaused = false; }
bool isGamePaused() { return isPaused; }

void post(std::function<void()> function) {
    std::lock_guard lock(shared.mutex);
    shared.posted.push_back(std::move(function));
}

void postAfter(double seconds, std::function<void()> function) {
    std::lock_guard lock(shared.mutex);
    const double time = shared.gameTime + seconds;
    auto later = std::ranges::find_if(shared.delayed, [time](auto& other) { return other.time > time; });
    shared.delayed.insert(later, {time, std::move(function)});
}

Outstanding::Outstanding() {
    std::lock_guard lock(shared.mutex);
    ++shared.outstanding;
}

Outstanding::Outstanding(const Outstanding&) : Outstanding() {}

Outstanding::~Outstanding() {
    std::lock_guard lock(shared.mutex);
    --shared.outstanding;
    if (shared.outstanding == 0) shared.nothingOutstanding.notify_all();
}

}  // namespace engine
