#pragma once
#include "DataModel/DAO/Columns.h"

// The move of the player's data to another device. The table has one row.
struct PlayerDataMigrationEntity {
    TABLE("player_data_migration")
    COLUMN(int, id)
    COLUMN(std::string, migration_id)  // the code that the player types on the other device; "" or "0": none
    COLUMN(bool, isInherited, Text)    // whether another device has taken over the data

    static constexpr db::FirstRow firstRow{"id", "1"};
    PlayerDataMigrationEntity() { id = 1; }
};
