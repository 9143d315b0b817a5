#pragma once
#include "GameEvents.h"

// When a write to a player table fails, the file is rolled back but the game's memory is not, so the next successful
// save would store half of a change. Therefore the first such failure ends all saving, and the player is asked to
// restart the game, which then reads the last consistent state.
namespace db {

inline constexpr int errorCode = 2;  // shown in the error popup

bool isSaving();
void stopSaving();    // also dispatches GameEvent::showErrorPopup
void resumeSaving();  // call only just before the player's data is read again

// Holds all saving back: what anybody writes while a Hold lives waits in one open transaction. store() stores all of it
// at once. Without that nothing is stored, as when the game is killed meanwhile. Whoever reads finds what was written,
// but Transaction::commit() answers that it is not stored yet, so that nobody tells a server that it is.
class Hold {
public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
    void store();  // ends the hold; within a Transaction, once that is committed
};

}  // namespace db
