#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // if holdDeviceTime() has stopped it
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Implemented in Frame.cpp itself. False without a window, where nobody notices a slow frame.
bool isEveryFrameDrawn();

}  // namespace engine
