#pragma once
#include <string>

// One encrypted SQLite file has both the master data and the player's data.
std::string databasePath();

// 20 lower-case letters.
void setDatabaseKey(const std::string& key);
