#pragma once
#include "DataModel/DAO/Table.h"

// The tables that the game itself writes.
const std::vector<db::Table*>& playerTables();

// Registers a table; see CompileTables.h.
struct PlayerTable {
    explicit PlayerTable(db::Table* table);
};

// Creates the player tables that the database lacks, with their first rows. Adds missing columns to tables of older
// versions. Returns 0 on success.
int createPlayerTables();
