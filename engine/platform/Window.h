#pragma once
#include <string>

namespace engine {

// ---- For a run in a window: only Run.cpp uses these ----

void setWindowIcon(const std::string& picture);  // `picture` is a file name
// Passes the mouse, the keys and the touches to the game, and notifies it when the window is hidden or shown. Returns
// false when the player has closed the window.
bool processWindowEvents();
// Sleeps until the next frame should begin. Returns the seconds since the last frame, but at most 0.1: after a
// longer break, animations would otherwise skip a part.
float waitForNextFrame();

}  // namespace engine
