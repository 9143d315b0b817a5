#pragma once

// After a failed write to a player table, the file is rolled back but the game's memory is not: the next save would
// store half of a change. A player table that cannot be read looks empty, and the next save would delete its rows.
// Therefore the first such failure ends all saving, until the player restarts the game with the last consistent state.
namespace db {

inline constexpr int errorCode = 2, diskFull = 3;  // for the error popup

bool hasSavingStopped();  // then nothing is saved until the game restarts
int whyStopped();
void stopSaving(int code = errorCode);  // also shows the error popup
void resumeSaving();                    // only just before the player's data is read again

// Whether a write has failed because the phone's storage was full. If it was only one of master data, the game still
// saves the player's data.
bool wasDiskFull();
void noteDiskFull();

// Stores the frame's changes now, not only at its end. Call this before you tell a server or the app store of a change.
// false: the changes are not on the disk, as saving has failed, or as a turn on the board or a Transaction is still to
// be stored as a whole.
bool storeFrame();

// What commit() returns during a turn on the board: no failure, but the data is not in the file yet, so a server must
// not be told.
inline constexpr int heldBack = -1;
// While `isHeld` returns true, writes wait for storeHeldWrites(), so that a turn on the board is stored completely or
// not at all. The game can read the new values at once.
void holdWritesWhile(bool (*isHeld)());
void storeHeldWrites();  // if a Transaction is open, they are stored when it ends
void undoHeldWrites();

}  // namespace db
