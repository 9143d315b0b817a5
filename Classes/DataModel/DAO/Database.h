#pragma once
#include <string>

// All that the game knows and remembers lies in one encrypted SQLite file.
std::string databasePath();

// Its key: 20 lower-case letters, a setting. Without a key nothing opens.
void setDatabaseKey(const std::string& key);
