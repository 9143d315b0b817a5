#pragma once
#include "DataModel/DAO/Columns.h"

// The move of the player's data to another device; one row.
struct PlayerDataMigrationEntity {
    TABLE("player_data_migration")
    COLUMN(int, id)
    COLUMN(std::string, migration_id)  // empty or "0": none
    COLUMN(bool, isInherited, Text)    // the other device has taken over

    static constexpr db::FirstRow firstRow{"id", "1"};
    PlayerDataMigrationEntity() { id = 1; }
};
