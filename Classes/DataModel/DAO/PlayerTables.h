#pragma once
#include "DataModel/DAO/Table.h"

const std::vector<db::Table*>& playerTables();

// Registers a table, for PLAYER_TABLE().
struct PlayerTable {
    explicit PlayerTable(db::Table* table);
};

// Also adds the columns that tables of older versions lack. 0: success.
int createPlayerTables();
