#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "DataModel/Shop/BonusItemDTO.h"

// What the party has won in a battle. It is stored, so that a restart can show it again.
struct DungeonDiceBattleResultDTO {
    int earnedItemCount = 0;
    int earnedBonusItemCount = 0;
    int nextTotalItemCount = 0;
    int rewardGroupId = 0;
    int rewardDetailGroupId = 0;
    DungeonPartyParameterDTO prevPartyParamInfo;
    DungeonPartyParameterDTO currPartyParamInfo;

    std::vector<BonusItemDTO> bossRewardList;  // not stored: read from the master data by the two group ids

    std::string serialize() const;
    void parse(const std::string& text);  // a missing number becomes 0
};
