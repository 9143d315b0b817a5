#pragma once
#include "engine/base/Ref.h"
#include <climits>
#include <functional>
#include <string>

namespace engine {

// ---- The frame ----
// Runs one frame; nothing else makes time pass. In order: posted functions and answers, touches, actions and timelines,
// timers and updates, a change of scene, drawing, the release pool.
void step(float seconds);
unsigned frameNumber();  // of the frame that runs, or ran last

// A stepped run, as in tests and scripts, waits for answers and draws only what is asked for. A run in the window
// is not stepped: it follows the real clock.
void setStepped(bool stepped);
// Called once a frame by a run that shows itself.
void setFrameDrawer(std::function<void()> draw);

// The length of a frame that the running loop aims at; 1/60 at first.
float frameInterval();
void setFrameInterval(float seconds);

// The loop stopped: nothing runs at all, and what is posted waits for the start.
void stopFrameLoop();
void startFrameLoop();
// The game paused: timers and actions stand, posted functions still run. From any thread.
void pauseGame();
void resumeGame();

// ---- Work for the main thread ----
// From any thread, in order, always in the next frame; what a posted function posts waits one more.
void post(std::function<void()> function);
// Runs it after so much game time, whatever becomes of who asked for it. From any thread.
void postAfter(double seconds, std::function<void()> function);

// In a stepped run the clock stands still, for 10 real seconds at most, while one of these lives: an HTTP answer, a
// worker thread or the Java side is outstanding. Any thread may hold one; hold it until the answer has been posted.
class Outstanding {
public:
    Outstanding();
    Outstanding(const Outstanding&);
    Outstanding& operator=(const Outstanding&) { return *this; }
    ~Outstanding();
};

// ---- Timers ----
// Keyed on any Ref, and gone with it. Those of a node run while it is in the running scene. The same key again replaces
// the pending timer. The function gets the seconds since its last call.
using TimerFunction = std::function<void(float)>;
inline constexpr int forever = INT_MAX;

// interval 0: every frame. The first call comes after one interval, or after `delay` when that is given; `repeat`
// further calls follow it.
void schedule(Ref* target, const std::string& key, TimerFunction function, float interval = 0, int repeat = forever,
              float delay = -1);
// Delay 0: the next frame. The timer is gone before it calls, so the function may use its key again.
void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function, float delay = 0);
void unschedule(Ref* target, const std::string& key);
void unscheduleAll(Ref* target);
bool isScheduled(const Ref* target, const std::string& key);

}  // namespace engine
