#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"

// A dice battle against a boss, with all that is needed to go on with it after a restart.
struct PlayerDungeonDiceBattleEntity {
    enum State : int {
        Registered,  // the party has not reached the boss yet
        Started,     // the party has reached the boss; there may be a story before the battle
        Active,
        Decided,     // the result was not shown yet
        AfterStory,  // the party has won, and there is a story after the battle
        Finished,    // the next board will move the party according to the result
        Closed
    };

    TABLE("player_dungeon_dice_bttle")
    COLUMN(int, id)
    COLUMN(State, state)
    COLUMN(DiceBattleResult, result)  // 3, of older versions, is a loss too
    COLUMN(int, event_id)
    COLUMN(int, map_id)
    COLUMN(int, floor_count)
    COLUMN(std::int64_t, last_boss_hp)
    COLUMN(std::int64_t, last_party_hp)
    COLUMN(std::string, turnInfoJason)  // a turn that has still to be played, as DiceBattleTurnInfoDTO writes it
    COLUMN(std::string, rewardJson)     // what was won, as DungeonDiceBattleResultDTO writes it
    COLUMN(std::int64_t, battle_started_at)
    COLUMN(std::int64_t, battle_ended_at)
};
