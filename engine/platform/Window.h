#pragma once
#include <string>

namespace engine {

// ---- The visible run, for Run.cpp alone ----

void setWindowIcon(const std::string& picture);  // one of the game's assets
// Passes the window's input to the game, and notifies the game when the window is hidden or shown. Returns false once
// the window is closed.
bool processWindowEvents();
// Sleeps until the next frame is due. Returns the seconds since the last frame, at most 0.1, so that a slow frame does
// not skip an animation.
float waitForNextFrame();

}  // namespace engine
