#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"

// A dice battle against a boss, with all that the game needs to continue the battle after a restart.
struct PlayerDungeonDiceBattleEntity {
    enum State : int {
        BossNotReached,
        BossReached,  // there may be a story before the battle
        Fighting,
        Decided,     // the player has not seen the result yet
        AfterStory,  // the party has won, but the player has not seen the story after the battle yet
        Finished,    // the player has left the battle, but the board has not moved the party yet
        Closed       // the party has been moved; only isConquered() still needs the result
    };

    TABLE("player_dungeon_dice_bttle")
    COLUMN(int, id)
    COLUMN(State, state)
    COLUMN(DiceBattleResult, result)  // in saves of older versions, 3 also means a loss
    COLUMN(int, event_id)
    COLUMN(int, map_id)
    COLUMN(int, floor_count)
    // After a lost battle, last_boss_hp and battle_ended_at keep that battle's values until the party reaches the boss
    // again.
    COLUMN(std::int64_t, last_boss_hp)
    COLUMN(std::int64_t, last_party_hp)
    COLUMN(std::string, turnInfoJason)  // a DiceBattleTurnInfoDTO: the turn that the player has not seen yet
    COLUMN(std::string, rewardJson)     // a DungeonDiceBattleResultDTO
    COLUMN(std::int64_t, battle_started_at)
    COLUMN(std::int64_t, battle_ended_at)

    bool isBossReached() const { return state > BossNotReached; }
    bool hasFightBegun() const { return state > BossReached; }
};
