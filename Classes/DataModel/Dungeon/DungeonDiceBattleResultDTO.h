#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "DataModel/Shop/BonusItemDTO.h"

// What the party has won in a battle. The numbers are stored as a text, so that a restart can show them again.
struct DungeonDiceBattleResultDTO {
    int earnedItemCount = 0;
    int earnedBonusItemCount = 0;
    int nextTotalItemCount = 0;
    int rewardGroupId = 0;
    int rewardDetailGroupId = 0;
    DungeonPartyParameterDTO prevPartyParamInfo;
    DungeonPartyParameterDTO currPartyParamInfo;

    std::vector<BonusItemDTO> bossRewardList;  // not stored: read from the master data by the two group ids

    std::string serialize() const;        // returns the numbers as a text, which parse() can read
    void parse(const std::string& text);  // reads the numbers; a missing number becomes 0
};
