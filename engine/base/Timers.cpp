#include "engine/base/Frame.h"
#include "engine/base/FrameParts.h"
#include "engine/base/Ref.h"
#include <memory>
#include <utility>
#include <vector>

namespace engine {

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
            if (timer->pending && timer->since != frameNumber() && timer->target->isTicking()) tick(*timer, seconds);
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

void stepTimers(float seconds) { timers.step(seconds); }

void schedule(Ref* target, const std::string& key, TimerFunction function, float interval, int repeat, float delay) {
    timers.add(std::make_shared<Timer>(
        Timer{target, key, std::move(function), interval, delay < 0 ? interval : delay, 0, repeat, frameNumber()}));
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

}  // namespace engine
