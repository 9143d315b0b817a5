#pragma once
#include "DataModel/DAO/Columns.h"

// The group from which a win against a boss draws the reward. It depends on the event, the boss and the floor.
struct DungeonBossRewardEntity {
    TABLE("dungeon_boss_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, boss_type)  // "L" or "M", as in DungeonMapEntity
    COLUMN(int, floor_start)
    COLUMN(int, floor_end)
    COLUMN(int, reward_gorup_id)
};
