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

// Used by all threads. Never destroyed, since some may still run when the process ends.
struct Shared {
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    struct Delayed {
        double time;  // the game time of the call
        std::function<void()> function;
    };
    std::vector<Delayed> delayed;  // sorted by time
    double gameTime = 0;
    int outstanding = 0;
    std::condition_variable nothingOutstanding;
};
Shared& shared = *new Shared;

std::atomic<bool> isPaused = false;
bool isLoopRunning = true, isStepped = true;
float interval = 1 / 60.f;
unsigned frame = 0, framesPerWait = 1;
double frameStart = 0, secondsSinceLast = 0;
std::function<void()> drawer;
thread_local bool isFrameRunning = false;  // true on the main thread, from the start of a frame until runFrameEnd()
std::vector<std::function<void()>> frameEndFunctions;

// Called before the frames of a test or script. No game time passes while an answer or a background job is outstanding:
// otherwise the same script would play differently on a slower machine.
void waitForOutstanding() {
    // After a timeout, frames go on without waiting: each would take two minutes more. When the late work has ended,
    // they wait for new work again.
    static bool hasTimedOut = false;
    std::unique_lock lock(shared.mutex);
    if (shared.outstanding == 0) {
        hasTimedOut = false;
        return;
    }
    if (hasTimedOut) return;
    constexpr std::chrono::seconds timeout(120);  // longer than any request takes, even on a busy machine
    hasTimedOut = !shared.nothingOutstanding.wait_for(lock, timeout, [] { return shared.outstanding == 0; });
    if (hasTimedOut) logError("An answer did not come in %d seconds", static_cast<int>(timeout.count()));
}

// `due` must be empty. It gets the functions from post(), then those from postAfter() whose time has come.
void moveDueFunctions(std::vector<std::function<void()>>& due, float seconds) {
    std::lock_guard lock(shared.mutex);
    shared.gameTime += seconds;
    due.swap(shared.posted);
    auto& delayed = shared.delayed;  // sorted by time
    while (!delayed.empty() && delayed.front().time <= shared.gameTime) {
        due.push_back(std::move(delayed.front().function));
        delayed.erase(delayed.begin());
    }
}

// What must run on the main thread in this frame, such as the handling of a server's answer.
void runPosted(float seconds) {
    static std::vector<std::function<void()>> due;  // static, so that a frame need not allocate memory
    moveDueFunctions(due, seconds);
    for (auto& function : due) {
        function();
        function = nullptr;  // frees what it owns before the next one runs
    }
    due.clear();
}

void runFrameEnd() {
    for (auto& function : std::exchange(frameEndFunctions, {})) function();
}

}  // namespace

// Lets the game go on by `seconds`, and draws it. Answers from servers and touches come first, so that the same frame
// already shows their effect.
void step(float seconds) {
    if (!isLoopRunning) return;
    // `isStepped` is only true in tests and scripts. To play the same each time, they wait here for servers and other
    // threads. A script can ask for fewer waits, since the game on a phone never waits.
    const bool mustWait = isStepped && frame % framesPerWait == 0;
    if (mustWait) waitForOutstanding();
    ++frame;
    // Everything on the screen moves by `seconds`, whatever the device's clock says. On a phone, that is the real one.
    // In tests and scripts, it stands still until this line moves it, also by `seconds`.
    advanceHeldClock(seconds);
    const double now = deviceTime();
    secondsSinceLast = now - frameStart;  // by the device's clock: on a phone, it can be longer than `seconds`
    frameStart = now;
    isFrameRunning = true;
    runPosted(seconds);
    deliverTouches();
    if (!isPaused) stepActions(seconds);
    if (!isPaused) stepTimers(seconds);  // an action may have paused the game
    switchScenes();
    isFrameRunning = false;  // from now on, runAtFrameEnd() returns false: it is too late for this frame
    runFrameEnd();           // for example, stores what the game has changed in this frame
    if (drawer) drawer();    // null if there is no window to draw in
    drainReleasePool();      // destroys the objects that nobody has retained
}

bool runAtFrameEnd(std::function<void()> function) {
    if (isFrameRunning) frameEndFunctions.push_back(std::move(function));
    return isFrameRunning;
}

unsigned frameNumber() { return frame; }
double secondsSinceLastFrame() { return secondsSinceLast; }
void setStepped(bool value) { isStepped = value; }
void setFramesPerWait(unsigned frames) { framesPerWait = std::max(frames, 1u); }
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

OutstandingWork::OutstandingWork() {
    std::lock_guard lock(shared.mutex);
    ++shared.outstanding;
}

OutstandingWork::OutstandingWork(const OutstandingWork&) : OutstandingWork() {}

OutstandingWork::~OutstandingWork() {
    std::lock_guard lock(shared.mutex);
    --shared.outstanding;
    if (shared.outstanding == 0) shared.nothingOutstanding.notify_all();
}

}  // namespace engine
