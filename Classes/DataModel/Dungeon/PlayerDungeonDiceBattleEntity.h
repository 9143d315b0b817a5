#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"

// A battle, with all that a restart needs to continue it.
struct PlayerDungeonDiceBattleEntity {
    enum State : int {
        BossNotReached,
        BossReached,  // a story may come first
        Fighting,
        Decided,     // the result is still to be shown
        AfterStory,  // won, but the story is still to come
        Finished,    // the board still has to move the party
        Closed       // kept only to tell whether the dungeon is conquered
    };

    TABLE("player_dungeon_dice_bttle")
    COLUMN(int, id)
    COLUMN(State, state)
    COLUMN(DiceBattleResult, result)  // from older versions, 3 also means a loss
    COLUMN(int, event_id)
    COLUMN(int, map_id)
    COLUMN(int, floor_count)
    // After a loss, last_boss_hp and battle_ended_at stay until the party reaches the boss again.
    COLUMN(std::int64_t, last_boss_hp)
    COLUMN(std::int64_t, last_party_hp)
    COLUMN(std::string, turnInfoJason)  // the turn still to be shown, a DiceBattleTurnInfoDTO
    COLUMN(std::string, rewardJson)     // a DungeonDiceBattleResultDTO
    COLUMN(std::int64_t, battle_started_at)
    COLUMN(std::int64_t, battle_ended_at)

    bool isBossReached() const { return state > BossNotReached; }
    bool hasFightBegun() const { return state > BossReached; }
};
