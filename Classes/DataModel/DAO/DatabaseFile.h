#pragma once
#include "engine/io/Files.h"

struct PlayerEntity;
namespace db {
class Connection;
}

// The database as a whole file: for backups, and for a change of devices.

// Nobody can change the file meanwhile. nullopt: it cannot be read.
std::optional<engine::Bytes> readDatabase();
// For a backup that replaces an older one: nullopt, too, when a part of the file is damaged.
std::optional<engine::Bytes> readWholeDatabase();
// `playerAssignments`: SQL that resets the master data's versions in the copy's player row, for a new download.
std::optional<engine::Bytes> withoutMasterData(const engine::Bytes& save, const std::string& playerAssignments);
// For the support team, without the server credentials.
std::optional<engine::Bytes> readUnencryptedDatabase();
// Prepares another device's database for this one, which keeps its own list of photos. `here`: the player's row on this
// device. false: the file is damaged, lacks the player or the server credentials, or has more than plain tables.
bool adaptDatabase(const std::string& file, const PlayerEntity& here);
// Whether the save has triggers, views or virtual tables. The game creates none, but a save from a bug report may have
// some, and their SQL would run on this device.
bool holdsForeignSql(const db::Connection& save);
// Moves `file` to the place of the player's save. Call this only while no db::Connection is open.
bool replaceDatabase(const std::string& file);

// ---- Damage ----

enum class DatabaseState {
    Whole,
    NoPlayer,  // a new installation, or an emptied file
    Damaged,
    Unreadable,  // perhaps only for now, as when the file is locked
};
// Called at each start. Only reads the whole file if it has changed since the last check. A save with triggers or
// views, whose SQL could do harm on this device, is moved to brokenDatabasePath(), and counts as NoPlayer.
DatabaseState checkDatabase();
// nullopt: not even the list of tables can be read.
std::optional<std::vector<std::string>> damagedTables();
// Copies the old file to brokenDatabasePath(), if it can be read. false: the backup is unusable, and the save
// unchanged.
bool restoreDatabase(const engine::Bytes& backup);
std::string brokenDatabasePath();  // where a damaged save is kept, for the support team
