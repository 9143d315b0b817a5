#pragma once
#include "DataModel/DAO/Columns.h"

// The tile map to which DungeonMapEntity::map_id refers, and the party's start on it.
struct DungeonMapTmxEntity {
    TABLE("dungeon_map_tmx")
    COLUMN(int, id)
    COLUMN(int, tmx_id)  // the number in the file's name
    COLUMN(std::string, start_pos)
    COLUMN(int, start_caravan_direction)
    COLUMN(std::string, ground_color)  // RRGGBB
    COLUMN(int, start_square_id)
};
