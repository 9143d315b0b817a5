#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "DataModel/Shop/BonusItemDTO.h"

// What a won battle has brought. The numbers are stored as a text, so that a restart can show them again.
struct DungeonDiceBattleResultDTO {
    int earnedItemCount = 0;
    int earnedBonusItemCount = 0;
    int nextTotalItemCount = 0;
    int rewardGroupId = 0;
    int rewardDetailGroupId = 0;
    DungeonPartyParameterDTO prevPartyParamInfo;
    DungeonPartyParameterDTO currPartyParamInfo;

    std::vector<BonusItemDTO> bossRewardList;  // derived from the reward group

    std::string serialize() const;
    void parse(const std::string& text);  // missing numbers read as 0
};
