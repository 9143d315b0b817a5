#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void moveHeldClock(float seconds);
void dealTouches();
void stepActions(float seconds);
void switchScenes();

// Whether somebody looks on, so that no frame may take long. Frame.cpp knows.
bool isEveryFrameDrawn();

}  // namespace engine
