#include "engine/base/Frame.h"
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
std::function<void()> drawer;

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

}  // namespace

// ---- Timers ----

struct Timer {
    Ref* target;
    std::string key;
    TimerFunction function;
    double interval, due, elapsed = 0;
    int left;
    unsigned since;  // the frame in which it was scheduled; time counts from the next
    bool pending = true;
};

// All timers, in the order in which they were armed.
class Timers {
public:
    void add(std::shared_ptr<Timer> timer) {
        remove(timer->target, timer->key);
        timer->target->_hasTimers = true;
        _timers.push_back(std::move(timer));
    }

    void remove(const Ref* target, const std::string& key) {
        if (Timer* timer = find(target, key)) timer->pending = false;
    }

    void removeAll(Ref* target) {
        if (!std::exchange(target->_hasTimers, false)) return;
        for (auto& timer : _timers)
            if (timer->target == target) timer->pending = false;
    }

    Timer* find(const Ref* target, const std::string& key) const {
        if (!target || !target->_hasTimers) return nullptr;
        for (auto& timer : _timers)
            if (timer->pending && timer->target == target && timer->key == key) return timer.get();
        return nullptr;
    }

    void step(float seconds) {
        for (std::size_t i = 0, count = _timers.size(); i < count; ++i) {
            std::shared_ptr<Timer> timer = _timers[i];
            if (timer->pending && timer->since != frame && timer->target->isTicking()) tick(*timer, seconds);
        }
        removeEnded();
    }

private:
    // The ended ones are destroyed last: what their functions hold may have timers of its own.
    void removeEnded() {
        std::vector<std::shared_ptr<Timer>> ended;
        std::size_t kept = 0;
        for (auto& timer : _timers) std::swap(timer, timer->pending ? _timers[kept++] : ended.emplace_back());
        _timers.resize(kept);
    }

    static void tick(Timer& timer, float seconds) {
        constexpr double rounding = 1e-5;  // sixty frames of 1/60 s make a second
        RefPtr<Ref> target = timer.target;
        timer.elapsed += seconds;
        while (timer.pending && timer.elapsed + rounding >= timer.due) {
            float since = static_cast<float>(timer.interval > 0 ? timer.due : timer.elapsed);
            timer.elapsed = timer.interval > 0 ? timer.elapsed - timer.due : 0;
            timer.due = timer.interval;
            if (timer.left != forever && timer.left-- == 0) timer.pending = false;
            TimerFunction function = std::move(timer.function);
            if (function) function(since);
            timer.function = std::move(function);
            if (timer.interval <= 0) break;
        }
    }

    std::vector<std::shared_ptr<Timer>> _timers;
};

namespace {
Timers& timers = *new Timers;
}

void schedule(Ref* target, const std::string& key, TimerFunction function, float interval, int repeat, float delay) {
    timers.add(std::make_shared<Timer>(
        Timer{target, key, std::move(function), interval, delay < 0 ? interval : delay, 0, repeat, frame}));
}

void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function) {
    scheduleOnce(target, key, 0, std::move(function));
}

void scheduleOnce(Ref* target, const std::string& key, float delay, std::function<void()> function) {
    schedule(
        target, key,
        [function = std::move(function)](float) {
            if (function) function();
        },
        0, 0, delay);
}

void unschedule(Ref* target, const std::string& key) { timers.remove(target, key); }
void unscheduleAll(Ref* target) { timers.removeAll(target); }
bool isScheduled(const Ref* target, const std::string& key) { return timers.find(target, key); }

// ---- The frame ----

void step(float seconds) {
    if (!looping) return;
    if (stepped) waitForAnswers();
    ++frame;
    moveHeldClock(seconds);
    runPosted(seconds);
    dealTouches();
    if (!paused) stepActions(seconds);
    if (!paused) timers.step(seconds);
    switchScenes();
    if (drawer) drawer();
    drainReleasePool();
}

unsigned frameNumber() { return frame; }
void setStepped(bool value) { stepped = value; }
void setFrameDrawer(std::function<void()> draw) { drawer = std::move(draw); }
bool isEveryFrameDrawn() { return drawer != nullptr; }
float frameInterval() { return interval; }
void setFrameInterval(float seconds) { interval = seconds; }
void stopFrameLoop() { looping = false; }
void startFrameLoop() { looping = true; }
void pauseGame() { paused = true; }
void resumeGame() { paused = false; }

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
