#pragma once
#include "engine/io/Files.h"

// The database as one file: for copies of it, and for the one of another device that takes its place.

// As it stands between two writes; nothing when it cannot be read.
std::optional<engine::Bytes> readDatabase();
// The same without a key, and without the player's credentials at the server.
std::optional<engine::Bytes> readReadableDatabase();
// Whether the file holds a player who can go on playing here. What only concerned the other device is taken out.
bool adaptDatabase(const std::string& file);
// The file becomes the database. Nobody may be using the old one.
bool replaceDatabase(const std::string& file);
// Takes out tables whose pages are damaged, which cannot even be dropped. All else stays as it is.
bool discardTables(const std::vector<std::string>& names);
