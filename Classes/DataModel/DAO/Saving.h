#pragma once

// When a write to a player table fails, the file is rolled back but the game's memory is not, so the next successful
// save would store half of a change. When a player table cannot be read, the game takes it for empty, and the next save
// would delete its rows. Therefore the first such failure ends all saving, and the player is asked to restart the game,
// which then reads the last consistent state.
namespace db {

inline constexpr int errorCode = 2, diskFull = 3;  // why saving has stopped, for the error popup

bool hasSavingStopped();  // if so, nothing is saved until the game restarts
int whyStopped();
void stopSaving(int code = errorCode);  // also shows the error popup
void resumeSaving();                    // call it only just before the player's data is read again

// Whether the disk was too full for a write. If that was master data, the game still saves.
bool wasDiskFull();
void noteDiskFull();

// Stores at once what this frame has written, instead of at the end of the frame. Call this before you tell a server or
// the app store of a change, except in the callback of commit(), when the change is stored already. Returns false if
// the changes are not on the disk: after a failure, and during a turn on the board or a Transaction, which are stored
// as a whole.
//
// All that a frame reads and writes shares one connection and one transaction, since storing waits for the disk, and
// opening the file takes a millisecond.
bool storeFrame();

// What commit() returns during a turn on the board. This is no failure, but the data is not in the file yet, so the
// caller must not tell a server that the data is stored.
inline constexpr int heldBack = -1;
// While `isHeld` returns true, all writes wait in one open transaction until storeHeldWrites(). So a turn on the board
// is stored completely or not at all. The game can read the new values at once.
void holdWritesWhile(bool (*isHeld)());
void storeHeldWrites();  // within a Transaction, only when it ends
void undoHeldWrites();   // the file keeps its old rows

}  // namespace db
