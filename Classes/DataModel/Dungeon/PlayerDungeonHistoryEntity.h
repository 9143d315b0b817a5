#pragma once
#include "DataModel/DAO/Columns.h"

// A dungeon floor that the player has reached in an event.
struct PlayerDungeonHistoryEntity {
    TABLE("player_dungeon_history")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, dungeon_map_id)
    COLUMN(int, map_id)
    COLUMN(int, boss_id)
    COLUMN(int, floor_count)
};
