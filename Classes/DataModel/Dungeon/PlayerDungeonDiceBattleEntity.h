#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"

// A dice battle against a boss, with all that is needed to go on with it after a restart.
struct PlayerDungeonDiceBattleEntity {
    enum State : int {
        Registered,  // the boss waits
        Started,     // the party has met it; the story before the battle may still come
        Active,
        Decided,     // the results are still to be shown
        AfterStory,  // won, and the story after the battle is still to come
        Finished,    // the board will act on the result when it next opens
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
