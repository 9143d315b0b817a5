#pragma once

// When a write to a player table fails, the file is rolled back but the game's memory is not, so the next successful
// save would store half of a change. When a player table cannot be read, the game takes it for empty, and the next save
// would make it so. Therefore the first such failure ends all saving, and the player is asked to restart the game,
// which then reads the last consistent state.
namespace db {

inline constexpr int errorCode = 2;  // shown in the error popup

bool isSaving();
void stopSaving();    // also dispatches GameEvent::showErrorPopup
void resumeSaving();  // call only just before the player's data is read again

// While `isHeld` says so, all saving is held back: what anybody writes waits in one open transaction. storeHeld()
// stores all of it at once; without that nothing is stored, as when the game is killed meanwhile. Whoever reads finds
// what was written. But commit() answers `heldBack`, which is no failure, so that nobody tells a server that it is
// stored.
inline constexpr int heldBack = -1;
void holdSavingWhile(bool (*isHeld)());
void storeHeld();  // within a Transaction, once that is committed
void dropHeld();

}  // namespace db
