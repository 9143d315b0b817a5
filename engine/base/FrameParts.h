#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Whether each frame is drawn, for a player who would notice a slow one. False in tests and scripts. Unlike the
// functions above, this one is implemented in Frame.cpp.
bool isEveryFrameDrawn();

}  // namespace engine
