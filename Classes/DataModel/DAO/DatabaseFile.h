#pragma once
#include "engine/io/Files.h"

// Operations on the database as a whole file: for backups, and for replacing it with the database of another device.

// The bytes of the file, taken while no write is in progress; nullopt when it cannot be read.
std::optional<engine::Bytes> readDatabase();
// An unencrypted copy of the file, without the player's server credentials.
std::optional<engine::Bytes> readReadableDatabase();
// Prepares the database of another device for use here by removing what belongs to that device. False when the file is
// damaged or holds no player.
bool adaptDatabase(const std::string& file);
// Moves `file` into the database's place. No connection may be open.
bool replaceDatabase(const std::string& file);
// Removes tables whose pages are so damaged that DROP TABLE fails. The other tables are kept.
bool discardTables(const std::vector<std::string>& names);
