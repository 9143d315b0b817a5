#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Implemented by Frame.cpp for the other modules: whether a player is watching, so that no frame may take long.
bool isEveryFrameDrawn();

}  // namespace engine
