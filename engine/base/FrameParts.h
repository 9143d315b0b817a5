#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // if holdDeviceTime() has stopped it
void deliverTouches();                 // those since the last frame
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();  // begins the requested scene, if there is one

// Implemented in Frame.cpp itself. False without a window, where nobody notices a slow frame.
bool isEveryFrameDrawn();

}  // namespace engine
