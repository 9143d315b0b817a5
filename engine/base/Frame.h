#pragma once
#include "engine/base/Ref.h"
#include <climits>
#include <functional>
#include <string>

namespace engine {

// ---- The frame ----
// Runs one frame; nothing else advances game time. In order: posted functions and answers, touches, actions and
// timelines, timers and updates, a change of scene, drawing, the release pool.
void step(float seconds);
unsigned frameNumber();          // the frame that is running, or ran last
double secondsSinceLastFrame();  // by the device clock; step() may have been given less

// Runs `function` when the running frame has done its work, just before it is drawn. Returns false, and ignores it,
// outside of a frame and on other threads.
bool runAtFrameEnd(std::function<void()> function);

// In a stepped run (tests and scripts) step() waits for Outstanding work, and only requested pictures are drawn. A run
// in a window is not stepped: it follows the real clock.
void setStepped(bool isStepped);
// Sets the function that draws each frame. Only a visible run sets one.
void setFrameDrawer(std::function<void()> draw);

// The frame length in seconds that the window's loop aims at; 1/60 by default.
float frameInterval();
void setFrameInterval(float seconds);

// While the loop is stopped nothing runs at all; posted functions wait until it starts again.
void stopFrameLoop();
void startFrameLoop();
// While the game is paused, timers, actions and sounds stop but posted functions still run. Callable from any thread.
void pauseGame();
void resumeGame();
bool isGamePaused();

// ---- Work for the main thread ----
// Runs `function` in the next frame, in posting order. A function posted by a posted function waits one more frame.
// Callable from any thread.
void post(std::function<void()> function);
// Runs `function` after `seconds` of game time. It cannot be cancelled. Callable from any thread.
void postAfter(double seconds, std::function<void()> function);

// Marks work in progress outside the main thread: an HTTP request, a worker job or a Java call. While one exists, a
// stepped run waits instead of advancing; after two real minutes it logs an error and goes on. Any thread may hold one;
// keep it until the result has been posted.
class Outstanding {
public:
    Outstanding();
    Outstanding(const Outstanding&);
    Outstanding& operator=(const Outstanding&) { return *this; }
    ~Outstanding();
};

// ---- Timers ----
// A timer belongs to a Ref and ends with it. A node's timers run while it is in the running scene. Scheduling a key
// again replaces its pending timer. The function receives the seconds since its last call.
using TimerFunction = std::function<void(float)>;
inline constexpr int forever = INT_MAX;

// interval 0: every frame. The first call comes after one interval, or after `delay` when that is given; `repeat`
// further calls follow it.
void schedule(Ref* target, const std::string& key, TimerFunction function, float interval = 0, int repeat = forever,
              float delay = -1);
// Calls the function after `delay` seconds, or in the next frame. The timer is removed before the call, so the function
// may reuse its key.
void scheduleOnce(Ref* target, const std::string& key, float delay, std::function<void()> function);
void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function);
void unschedule(Ref* target, const std::string& key);
void unscheduleAll(Ref* target);
bool isScheduled(const Ref* target, const std::string& key);

}  // namespace engine
