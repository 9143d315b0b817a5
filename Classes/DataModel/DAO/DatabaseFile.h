#pragma once
#include "engine/io/Files.h"

struct PlayerEntity;
namespace db {
class Connection;
}

// Operations on the database as a whole file: for backups, and for replacing it with the database of another device.

// Nobody can change the file while it is read. nullopt when it cannot be read.
std::optional<engine::Bytes> readDatabase();
// For a backup that will replace an older one: also nullopt when a part of the file is damaged, as the damaged copy
// would replace an intact one.
std::optional<engine::Bytes> readWholeDatabase();
// The master data takes most of the space, and may be damaged. `playerAssignments` is SQL that sets columns of the
// player's row in the copy, such as "a = 0, b = 0". It has to reset those that say which master data the game has, so
// that the game downloads it again.
std::optional<engine::Bytes> withoutMasterData(const engine::Bytes& save, const std::string& playerAssignments);
// For the support team, without the player's server credentials.
std::optional<engine::Bytes> readUnencryptedDatabase();
// Prepares the database of another device for use on this device. What belongs to a device, such as the list of its
// photos, is taken from the database of this device. `here` is the player's row on this device. Returns false when the
// file is damaged, lacks the player or the server credentials, or has anything else than plain tables.
bool adaptDatabase(const std::string& file, const PlayerEntity& here);
// Whether a save has views, triggers or virtual tables. The game creates none of these, but somebody may have added
// them to a save that came with a bug report, and their SQL would run on this device.
bool holdsForeignSql(const db::Connection& save);
// No connection to the database may be open then.
bool replaceDatabase(const std::string& file);

// ---- Damage ----

enum class DatabaseState {
    Whole,
    NoPlayer,  // a new installation, or a file that the system has emptied
    Damaged,
    Unreadable,  // perhaps only for now, as when another program has locked the file
};
// Called at each start. Checks the whole file for damage, unless it has not changed since the last check. A save for
// which holdsForeignSql() returns true is not checked, but moved to brokenDatabasePath(), and counts as missing:
// NoPlayer.
DatabaseState checkDatabase();
// The tables that cannot be read completely; nullopt when not even the list of tables can be read.
std::optional<std::vector<std::string>> damagedTables();
// Copies the old file to brokenDatabasePath(), if it can still be read. Returns false, and leaves the save as it is, if
// the backup cannot be used.
bool restoreDatabase(const engine::Bytes& backup);
std::string brokenDatabasePath();  // where a damaged database is kept, for the support team
