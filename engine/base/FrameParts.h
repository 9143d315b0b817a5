#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // moves the device's clock on if holdDeviceTime() has stopped it
void deliverTouches();                 // passes the touches since the last frame to the nodes
void stepActions(float seconds);       // advances all running actions by `seconds`
void stepTimers(float seconds);        // calls the functions of the timers that are due
void switchScenes();                   // begins the scene that was requested, if there is one

// Whether a player sees each frame, and so would notice a slow one. Returns false in tests and scripts without a
// window. Unlike the functions above, this one is implemented in Frame.cpp.
bool isEveryFrameDrawn();

}  // namespace engine
