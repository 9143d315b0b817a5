#pragma once
#include "engine/base/Ref.h"
#include <climits>
#include <functional>
#include <string>

namespace engine {

// ---- The frame ----
// Runs one frame; nothing else makes game time pass. In order: posted functions and answers from servers, touches,
// actions and timelines, timers, a change of scene, drawing, the release of autoreleased objects.
void step(float seconds);
unsigned frameNumber();
double secondsSinceLastFrame();  // in real time, which is longer than the game time after a slow frame

// Calls `function` just before the present frame is drawn. Returns false, and never calls it, if no frame is running or
// the caller is on another thread.
bool runAtFrameEnd(std::function<void()> function);

// True for tests and scripts: step() first waits until all OutstandingWork has ended.
void setStepped(bool isStepped);
// Lets step() wait only once in so many frames. In between, the game goes on while other threads work, as on a phone,
// and the same script may play differently each time.
void setFramesPerWait(unsigned frames);
void setFrameDrawer(std::function<void()> draw);  // called at the end of each frame; only a window needs it

// In seconds; 1/60 by default. Only a game with a window waits between two frames.
float frameInterval();
void setFrameInterval(float seconds);

// While the loop is stopped, step() does nothing, and posted functions wait.
void stopFrameLoop();
void startFrameLoop();
// A pause stops timers, actions and sounds, but neither posted functions nor touches. Callable from any thread.
void pauseGame();
void resumeGame();
bool isGamePaused();

// ---- Work for the main thread ----
// Both can be called from any thread, and nothing cancels them. What a posted function posts runs one frame later.
void post(std::function<void()> function);  // in the next frame, in order
void postAfter(double seconds, std::function<void()> function);

// Stands for work outside the main thread: an HTTP request, a background job or a Java call. Keep it until the result
// has been posted: until then, the next frame of a test or script waits, for two minutes at most. Any thread may own
// it.
class OutstandingWork {
public:
    OutstandingWork();
    OutstandingWork(const OutstandingWork&);
    OutstandingWork& operator=(const OutstandingWork&) { return *this; }
    ~OutstandingWork();
};

// ---- Timers ----
// A timer ends when its target is destroyed. A node's timers only run while it is in the running scene. Scheduling a
// key again replaces the target's timer of that key. The function receives the seconds since its last call.
using TimerFunction = std::function<void(float)>;
inline constexpr int forever = INT_MAX;

// `interval` in seconds; 0: each frame. The first call comes after one interval, or after `delay` seconds if that is
// not negative; then `repeat` calls follow.
void schedule(Ref* target, const std::string& key, TimerFunction function, float interval = 0, int repeat = forever,
              float delay = -1);
// Without `delay`, calls the function in the next frame. The function may schedule its own key again.
void scheduleOnce(Ref* target, const std::string& key, float delay, std::function<void()> function);
void scheduleOnce(Ref* target, const std::string& key, std::function<void()> function);
void unschedule(Ref* target, const std::string& key);
void unscheduleAll(Ref* target);
bool isScheduled(const Ref* target, const std::string& key);

}  // namespace engine
