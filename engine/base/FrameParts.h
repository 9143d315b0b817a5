#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // if holdDeviceTime() has stopped it
void deliverTouches();                 // those since the last frame
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();  // begins the requested scene, if there is one

// Whether a player sees each frame, and so would notice a slow one: false in tests and scripts without a window. Unlike
// the functions above, this one is implemented in Frame.cpp.
bool isEveryFrameDrawn();

}  // namespace engine
