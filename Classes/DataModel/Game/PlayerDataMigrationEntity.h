#pragma once
#include "DataModel/DAO/Columns.h"

// For a move to another device. The table has one row.
struct PlayerDataMigrationEntity {
    TABLE("player_data_migration")
    COLUMN(int, id)
    COLUMN(std::string, migration_id)  // typed on the other device; "" or "0": none
    COLUMN(bool, isInherited, Text)    // another device has taken over the data

    static constexpr db::FirstRow firstRow{"id", "1"};
    PlayerDataMigrationEntity() { id = 1; }
};
