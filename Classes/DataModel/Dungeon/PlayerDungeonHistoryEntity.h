#pragma once
#include "DataModel/DAO/Columns.h"

// A floor that the player has reached.
struct PlayerDungeonHistoryEntity {
    TABLE("player_dungeon_history")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, dungeon_map_id)
    COLUMN(int, map_id)
    COLUMN(int, boss_id)
    COLUMN(int, floor_count)
};
