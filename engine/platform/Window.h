#pragma once
#include <functional>

namespace engine {

// ---- The visible run, for Run.cpp alone ----

// Hands what the player does to the game, and tells it when it leaves the screen. False once the window was closed.
bool takeWindowEvents();
// Sleeps until the next frame is due. Answers the seconds since the last one, 0.1 at most, so that a slow frame
// swallows no animation.
float waitForNextFrame();

}  // namespace engine
