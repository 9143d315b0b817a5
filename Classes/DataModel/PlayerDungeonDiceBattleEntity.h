#pragma once
#include "DataModel/DAO/Columns.h"

// A dice battle against a boss, with all that is needed to go on with it after a restart.
struct PlayerDungeonDiceBattleEntity {
    TABLE("player_dungeon_dice_bttle")
    COLUMN(int, id)
    COLUMN(int, state)
    COLUMN(int, result)
    COLUMN(int, event_id)
    COLUMN(int, map_id)
    COLUMN(int, floor_count)
    COLUMN(std::int64_t, last_boss_hp)
    COLUMN(std::int64_t, last_party_hp)
    COLUMN(std::string, turnInfoJason)  // the state of the turn
    COLUMN(std::string, rewardJson)
    COLUMN(long, battle_started_at)
    COLUMN(long, battle_ended_at)
};
