#pragma once
#include "engine/base/Ref.h"
#include <climits>
#include <functional>
#include <string>

namespace engine {

// ---- The frame ----
// Runs one frame. Only this makes game time pass. The order is: posted functions and answers from servers, touches,
// actions and timelines, timers, a change of scene, drawing. Last, autoreleased objects are released.
void step(float seconds);
unsigned frameNumber();
double secondsSinceLastFrame();  // in real time, which is longer than the game time after a slow frame

// Calls `function` at the end of the present frame, just before the frame is drawn. If no frame is running, or if the
// caller is not on the main thread, returns false, and does not call the function.
bool runAtFrameEnd(std::function<void()> function);

// With true, as in tests and scripts, step() first waits until all OutstandingWork has ended.
void setStepped(bool isStepped);
// Only a run in a window has such a function.
void setFrameDrawer(std::function<void()> draw);

// How long each frame should take in a window, in seconds; 1/60 by default.
float frameInterval();
void setFrameInterval(float seconds);

// While the loop is stopped, step() does nothing at all. Posted functions wait until the loop starts again.
void stopFrameLoop();
void startFrameLoop();
// While the game is paused, timers, actions and sounds stop. Posted functions still run, and touches still arrive.
// Callable from any thread.
void pauseGame();
void resumeGame();
bool isGamePaused();

// ---- Work for the main thread ----
// Calls `function` in the next frame, after the functions that were posted before. If a posted function posts another
// one, the new function waits one more frame. Callable from any thread.
void post(std::function<void()> function);
// Calls `function` after `seconds` of game time. The call cannot be cancelled. Callable from any thread.
void postAfter(double seconds, std::function<void()> function);

// Marks work in progress outside the main thread: an HTTP request, a background job or a Java call. While an object of
// this class exists, step() waits before it runs the next frame of a test or script. After two minutes of real time, it
// logs an error and continues. Any thread may own the object. Keep it until the work's result has been passed to
// post().
class OutstandingWork {
public:
    OutstandingWork();
    OutstandingWork(const OutstandingWork&);
    OutstandingWork& operator=(const OutstandingWork&) { return *this; }
    ~OutstandingWork();
};

// ---- Timers ----
// A timer belongs to a Ref, its target, and ends when the target is destroyed. A node's timers run while the node is in
// the running scene. A target has one timer for each key: scheduling the key again replaces the timer. The function
// receives the seconds since its last call.
using TimerFunction = std::function<void(float)>;
inline constexpr int forever = INT_MAX;

// Calls the function every `interval` seconds, or in every frame if `interval` is 0. The first call comes after one
// interval, or after `delay` seconds if `delay` is not negative. `repeat` further calls follow.
void schedule(Ref* target, const std::string& key, TimerFunction function, float interval = 0, int repeat = forever,
              float delay = -1);
// Calls the function once: after `delay` seconds or, without a delay, in the next frame. The timer is removed before
// the call, so the function may reuse its key.
void scheduleOnce(Ref* target, const std::string& key, float delay, std::function<void()> function);
void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function);
void unschedule(Ref* target, const std::string& key);
void unscheduleAll(Ref* target);
bool isScheduled(const Ref* target, const std::string& key);

}  // namespace engine
