#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Whether a player is watching: then no frame may take long. Unlike the functions above, this one is in Frame.cpp.
bool isEveryFrameDrawn();

}  // namespace engine
