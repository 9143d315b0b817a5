#pragma once
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "engine/base/Ref.h"

// The rules of a battle that is fought with dice: the party hits as hard as the dice say, and a boss who still stands
// strikes back. DungeonService begins a battle and stores how it goes on.
class DiceBattleService : public engine::Ref {
public:
    DiceBattleDTO diceBattleInfo;    // the current battle
    DiceBattleTurnInfoDTO turnInfo;  // its current turn

    const DiceBattleTurnInfoDTO& getNextTurnInfo(std::vector<int> dice);  // decides a turn
    void commitTurnInfo();  // applies the turn to both sides, after it has been played
    void setRetry();        // restores the party's HP; the boss keeps its damage

private:
    DiceBattleTurnSeqDTO attackBoss(int diceSum) const;
    DiceBattleTurnSeqDTO attackParty(const DiceBattleTurnSeqDTO& previous) const;
};
