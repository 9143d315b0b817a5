#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // does nothing unless holdDeviceTime() has stopped the clock
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Unlike the functions above, this one is implemented by Frame.cpp and called by other modules. False if there is no
// window to draw in.
bool isEveryFrameDrawn();

}  // namespace engine
