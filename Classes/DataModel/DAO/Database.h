#pragma once
#include <string>

// The path of the one encrypted SQLite file that holds both the master data and the player's data.
std::string databasePath();

// 20 lower-case letters, from the settings. The database cannot be opened without this key.
void setDatabaseKey(const std::string& key);
