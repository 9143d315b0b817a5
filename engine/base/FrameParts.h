#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void advanceHeldClock(float seconds);  // does nothing unless holdDeviceTime() has stopped the clock
void deliverTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// Implemented in Frame.cpp itself. False without a window: then only saved pictures are drawn.
bool isEveryFrameDrawn();

}  // namespace engine
