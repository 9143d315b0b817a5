#pragma once
#include "engine/io/Files.h"

struct PlayerEntity;
namespace db {
class Connection;
}

// Operations on the database as a whole file: for backups, and for replacing it with the database of another device.

// The bytes of the file, taken while no write is in progress; nullopt when it cannot be read.
std::optional<engine::Bytes> readDatabase();
// The same for a backup that will replace an older one. Returns nullopt also when a part of the file is damaged.
std::optional<engine::Bytes> readWholeDatabase();
// The save without its master data, which takes most of the space and may be damaged. `reset` is an SQL assignment to
// columns of the player's record, which makes the game download the master data again.
std::optional<engine::Bytes> withoutMasterData(const engine::Bytes& save, const std::string& reset);
// An unencrypted copy of the file, without the player's server credentials.
std::optional<engine::Bytes> readReadableDatabase();
// Prepares the database of another device for use on this one. What belongs to a device, such as its photos, is taken
// from this one's database; `here` is its player record. Returns false when the file is damaged, holds no player, or
// holds more than plain tables.
bool adaptDatabase(const std::string& file, const PlayerEntity& here);
// Whether a save has views, triggers or virtual tables, as one that came with a bug report may have. The game creates
// none, and their SQL would run on this device.
bool holdsForeignSql(const db::Connection& save);
// Moves `file` into the database's place. No connection may be open.
bool replaceDatabase(const std::string& file);

// ---- Damage ----

enum class DatabaseState {
    Whole,
    NoPlayer,  // a new installation, or a file that the system has emptied
    Damaged,
    Unreadable,  // maybe only now: another program has locked the file, or the system refuses to read it
};
// Reads the whole file, unless nobody has written to it since. A save that holds foreign SQL is moved to
// brokenDatabasePath() first.
DatabaseState checkDatabase();
// The names of the tables that cannot be read to their end. Returns nullopt when not even the list of tables can be
// read.
std::optional<std::vector<std::string>> damagedTables();
// Puts a backup into the database's place, and keeps the old file as brokenDatabasePath(). Returns false, and changes
// nothing, when the backup cannot be used either, as in adaptDatabase().
bool restoreDatabase(const engine::Bytes& backup);
std::string brokenDatabasePath();  // the file to which a damaged database is moved, for the support team
