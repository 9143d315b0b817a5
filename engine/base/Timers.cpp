#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/base/Ref.h"
#include <algorithm>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

struct Timer {
    Ref* target;
    std::string key;
    TimerFunction function;
    double interval = 0;      // in seconds; 0: each frame
    double untilNext = 0;     // from the last call to the next one
    double elapsed = 0;       // since the last call
    int repeats = 0;          // calls after the next one; or `forever`
    unsigned startFrame = 0;  // the timer's time counts from the frame after this one
    bool pending = true;      // false when the timer has ended; step() then removes it
};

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
        if (!target->_hasTimers) return;
        target->_hasTimers = false;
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
        const std::size_t count = _timers.size();  // without those that are scheduled during this loop
        for (std::size_t i = 0; i < count; ++i) {
            std::shared_ptr<Timer> timer = _timers[i];
            const bool isNew = timer->startFrame == frameNumber();
            if (timer->pending && !isNew && timer->target->areTimersRunning()) advance(*timer, seconds);
        }
        removeEnded();
    }

private:
    void removeEnded() {
        auto hasEnded = [](const std::shared_ptr<Timer>& timer) { return !timer->pending; };
        // Keeps the ended timers until _timers is complete again. Their functions may own objects that end other timers
        // when they are destroyed.
        std::vector<std::shared_ptr<Timer>> ended;
        std::ranges::copy_if(_timers, std::back_inserter(ended), hasEnded);
        std::erase_if(_timers, hasEnded);
    }

    static void advance(Timer& timer, float seconds) {
        constexpr double rounding = 1e-5;  // without it, a timer of one second could take 61 frames of 1/60 s
        const bool isEachFrame = timer.interval <= 0;
        RefPtr<Ref> target = timer.target;  // keeps the target alive during the calls
        timer.elapsed += seconds;
        while (timer.pending && timer.elapsed + rounding >= timer.untilNext) {
            const double sinceLastCall = isEachFrame ? timer.elapsed : timer.untilNext;
            timer.elapsed -= sinceLastCall;
            timer.untilNext = timer.interval;
            const bool isLastCall = timer.repeats == 0;
            if (isLastCall)
                timer.pending = false;  // before the call, so that the function may schedule the key again
            else if (timer.repeats != forever)
                --timer.repeats;
            if (timer.function) timer.function(static_cast<float>(sinceLastCall));
            if (isEachFrame) break;
        }
    }

    std::vector<std::shared_ptr<Timer>> _timers;
};

namespace {
Timers& timers = *new Timers;
}

void stepTimers(float seconds) { timers.step(seconds); }

// Calls the function again and again, until the target is destroyed, unschedule() ends the timer by its key, or the
// function was called as often as `repeat` tells.
void schedule(Ref* target, const std::string& key, TimerFunction function, float interval, int repeat, float delay) {
    Timer timer{.target = target,
                .key = key,
                .function = std::move(function),
                .interval = interval,
                .untilNext = delay < 0 ? interval : delay,  // below 0: the caller has given no delay
                .repeats = repeat,                          // calls after the first one; or `forever`
                .startFrame = frameNumber()};
    timers.add(std::make_shared<Timer>(std::move(timer)));
}

void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function) {
    scheduleOnce(target, key, 0, std::move(function));
}

void scheduleOnce(Ref* target, const std::string& key, float delay, std::function<void()> function) {
    auto ignoringTime = [function = std::move(function)](float) {
        if (function) function();
    };
    schedule(target, key, std::move(ignoringTime), /*interval=*/0, /*repeat=*/0, delay);
}

void unschedule(Ref* target, const std::string& key) { timers.remove(target, key); }
void unscheduleAll(Ref* target) { timers.removeAll(target); }
bool isScheduled(const Ref* target, const std::string& key) { return timers.find(target, key); }

}  // namespace engine
