#pragma once

// What a frame is made of, for Frame.cpp alone.
namespace engine {

void moveHeldClock(float seconds);
void dealTouches();
void stepActions(float seconds);
void switchScenes();

}  // namespace engine
