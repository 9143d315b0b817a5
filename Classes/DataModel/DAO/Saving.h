#pragma once
#include "GameEvents.h"

// When a write to one of the player's tables fails, the file is rolled back but the game's memory is not, and the next
// good save would store half of a deal. So the first such failure ends all writing, and the player is asked to start
// the game again, which reads the last whole state.
namespace db {

inline constexpr int errorCode = 2;  // that the error popup shows

bool isSaving();
void stopSaving();    // and tells GameEvent::showErrorPopup
void resumeSaving();  // for a game that is about to read the player anew

}  // namespace db
