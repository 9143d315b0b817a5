#pragma once
#include "DataModel/DAO/Columns.h"

// The tile map of a floor, by the floor's map_id.
struct DungeonMapTmxEntity {
    TABLE("dungeon_map_tmx")
    COLUMN(int, id)
    COLUMN(int, tmx_id)
    COLUMN(std::string, start_pos)
    COLUMN(int, start_caravan_direction)
    COLUMN(std::string, ground_color)  // RRGGBB
    COLUMN(int, start_square_id)
};
