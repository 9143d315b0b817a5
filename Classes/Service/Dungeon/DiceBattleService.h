#pragma once
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "engine/base/Ref.h"

// The rules of a battle that is fought with dice. In each turn the party attacks, the harder the higher its dice, and
// then the boss attacks if it has HP left. DungeonService begins the battles and stores them.
class DiceBattleService : public engine::Ref {
public:
    DiceBattleDTO diceBattleInfo;
    DiceBattleTurnInfoDTO turnInfo;

    // Also stores the turn in turnInfo.
    const DiceBattleTurnInfoDTO& getNextTurnInfo(std::vector<int> dice);
    void commitTurnInfo();  // call after a turn was shown
    void setRetry();        // restores the party's HP, but not the boss's, to fight on after a loss

private:
    // These functions change no HP: commitTurnInfo() does.
    DiceBattleTurnSeqDTO computePartyAttack(int diceSum) const;
    DiceBattleTurnSeqDTO computeBossAttack(const DiceBattleTurnSeqDTO& partyAttack) const;
};
