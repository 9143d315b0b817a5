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
        double at;  // in game time
        std::function<void()> function;
    };
    std::vector<Delayed> delayed;
    double gameTime = 0;
    int outstanding = 0;
    std::condition_variable settled;
};
Shared& shared = *new Shared;

std::atomic<bool> paused = false;
bool looping = true, stepped = true;
float interval = 1 / 60.f;
unsigned frame = 0;
double beganAt = 0, sinceLast = 0;
std::function<void()> drawer;
thread_local bool isWorking = false;  // within a frame, on its thread
std::vector<std::function<void()>> endings;

void waitForAnswers() {
    static bool gaveUp = false;
    std::unique_lock lock(shared.mutex);
    if (shared.outstanding == 0) gaveUp = false;
    if (gaveUp) return;
    // Longer than a request takes by its own limits, even on a busy machine. The error ends the script or the test.
    constexpr std::chrono::seconds patience(120);
    gaveUp = !shared.settled.wait_for(lock, patience, [] { return shared.outstanding == 0; });
    if (gaveUp) logError("An answer did not come in %d seconds", static_cast<int>(patience.count()));
}

void runPosted(float seconds) {
    static std::vector<std::function<void()>> due;
    {
        std::lock_guard lock(shared.mutex);
        shared.gameTime += seconds;
        due.swap(shared.posted);
        auto& delayed = shared.delayed;
        while (!delayed.empty() && delayed.front().at <= shared.gameTime) {
            due.push_back(std::move(delayed.front().function));
            delayed.erase(delayed.begin());
        }
    }
    for (auto& function : due) std::exchange(function, {})();
    due.clear();
}

void endWork() {
    isWorking = false;
    for (auto& function : std::exchange(endings, {})) function();
}

}  // namespace

void step(float seconds) {
    if (!looping) return;
    if (stepped) waitForAnswers();
    ++frame;
    moveHeldClock(seconds);
    const double now = deviceTime();
    sinceLast = now - std::exchange(beganAt, now);
    isWorking = true;
    runPosted(seconds);
    dealTouches();
    if (!paused) stepActions(seconds);
    if (!paused) stepTimers(seconds);
    switchScenes();
    endWork();
    if (drawer) drawer();
    drainReleasePool();
}

bool runAtFrameEnd(std::function<void()> function) {
    if (isWorking) endings.push_back(std::move(function));
    return isWorking;
}

unsigned frameNumber() { return frame; }
double secondsSinceLastFrame() { return sinceLast; }
void setStepped(bool value) { stepped = value; }
void setFrameDrawer(std::function<void()> draw) { drawer = std::move(draw); }
bool isEveryFrameDrawn() { return drawer != nullptr; }
float frameInterval() { return interval; }
void setFrameInterval(float seconds) { interval = seconds; }
void stopFrameLoop() { looping = false; }
void startFrameLoop() { looping = true; }
void pauseGame() { paused = true; }
void resumeGame() { paused = false; }
bool isGamePaused() { return paused; }

void post(std::function<void()> function) {
    std::lock_guard lock(shared.mutex);
    shared.posted.push_back(std::move(function));
}

void postAfter(double seconds, std::function<void()> function) {
    std::lock_guard lock(shared.mutex);
    double at = shared.gameTime + seconds;
    auto later =
        std::find_if(shared.delayed.begin(), shared.delayed.end(), [at](auto& other) { return other.at > at; });
    shared.delayed.insert(later, {at, std::move(function)});
}

Outstanding::Outstanding() {
    std::lock_guard lock(shared.mutex);
    ++shared.outstanding;
}

Outstanding::Outstanding(const Outstanding&) : Outstanding() {}

Outstanding::~Outstanding() {
    std::lock_guard lock(shared.mutex);
    if (--shared.outstanding == 0) shared.settled.notify_all();
}

}  // namespace engine
