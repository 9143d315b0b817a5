#pragma once

// The stages of a frame that other modules implement. Only Frame.cpp calls them.
namespace engine {

void moveHeldClock(float seconds);
void dealTouches();
void stepActions(float seconds);
void stepTimers(float seconds);
void switchScenes();

// What Frame.cpp tells the others: whether somebody looks on, so that no frame may take long.
bool isEveryFrameDrawn();

}  // namespace engine
