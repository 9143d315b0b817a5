#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // does nothing unless holdDeviceTime() has stopped the clock
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// This one is implemented by Frame.cpp, for other modules. False if there is no window to draw in.
bool isEveryFrameDrawn();

}  // namespace engine
