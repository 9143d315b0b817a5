#pragma once
#include "DataModel/Dungeon/DiceBattleDTO.h"
#include "DataModel/Dungeon/DiceBattleTurnInfoDTO.h"
#include "engine/base/Ref.h"

// The rules of a battle that is fought with dice. In each turn the party attacks, the harder the higher its dice, and
// then the boss attacks if it has HP left. DungeonService begins the battles and stores them.
class DiceBattleService : public engine::Ref {
public:
    DiceBattleDTO diceBattleInfo;    // the current battle
    DiceBattleTurnInfoDTO turnInfo;  // its current turn

    const DiceBattleTurnInfoDTO& getNextTurnInfo(std::vector<int> dice);  // decides a turn, and stores it in turnInfo
    void commitTurnInfo();  // call after a turn has been shown: subtracts the damage from both sides' HP
    void setRetry();        // restores the party's HP, but not the boss's

private:
    // Compute an attack, but do not change the HP in diceBattleInfo.
    DiceBattleTurnSeqDTO attackBoss(int diceSum) const;                               // the party attacks
    DiceBattleTurnSeqDTO attackParty(const DiceBattleTurnSeqDTO& partyAttack) const;  // the boss attacks
};
