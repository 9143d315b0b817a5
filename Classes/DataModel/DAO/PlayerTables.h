#pragma once
#include "DataModel/DAO/Table.h"

const std::vector<db::Table*>& playerTables();

// Registers a table; see CompileTables.h.
struct PlayerTable {
    explicit PlayerTable(db::Table* table);  // adds it to playerTables()
};

// Creates the missing player tables with their first rows, and adds missing columns to those of older builds. Returns 0
// on success.
int createPlayerTables();
