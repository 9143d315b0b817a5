#pragma once
#include <string>

namespace engine {

// ---- For a run in a window: only Run.cpp uses these ----

void setWindowIcon(const std::string& picture);
// False when the player has closed the window.
bool processWindowEvents();
// Returns the seconds since the last frame, but at most 0.1.
float waitForNextFrame();

}  // namespace engine
