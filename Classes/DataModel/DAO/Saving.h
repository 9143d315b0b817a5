#pragma once

// When a write to a player table fails, the file is rolled back but the game's memory is not, so the next successful
// save would store half of a change. When a player table cannot be read, the game takes it for empty, and the next save
// would delete its rows. Therefore the first such failure ends all saving, and the player is asked to restart the game,
// which then reads the last consistent state.
namespace db {

inline constexpr int errorCode = 2, diskFull = 3;  // why saving has stopped, for the error popup

bool isSaving();                        // false after a failure: then nothing is saved until the game restarts
int whyStopped();                       // the code of the failure that has stopped saving
void stopSaving(int code = errorCode);  // also dispatches GameEvent::showErrorPopup
void resumeSaving();                    // call only just before the player's data is read again

// All that a frame reads and writes shares one connection and one transaction, since storing waits for the disk, and
// opening the file takes a millisecond. The transaction is stored when the frame ends. storeFrame() stores it now: call
// it before you tell a server or the app store of a change, unless you do that in the callback of commit(). It returns
// false if nothing is saved any more after a failure.
bool storeFrame();

// During a turn on the board, `isHeld` returns true. All writes then wait in one open transaction. Reads see them, but
// only storeHeldWrites() stores them. If the game is killed before, all are lost. commit() then returns `heldBack`,
// which is no failure, but keeps callers from telling a server that the data is stored.
inline constexpr int heldBack = -1;
void holdWritesWhile(bool (*isHeld)());
void storeHeldWrites();  // stores the writes that were held back; within a Transaction, at its end
void undoHeldWrites();   // undoes the writes that were held back

}  // namespace db
