#pragma once
#include "DataModel/DAO/Columns.h"

// The experience for each level of a range.
struct DungeonPartyLevelEntity {
    TABLE("dungeon_party_level")
    COLUMN(int, id)
    COLUMN(int, target_level_start)
    COLUMN(int, target_level_end)
    COLUMN(int, exp)
};
