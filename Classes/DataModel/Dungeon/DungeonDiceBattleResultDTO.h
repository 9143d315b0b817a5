#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "DataModel/Shop/BonusItemDTO.h"

// What the player has received for a won battle. Stored, so that after a restart the game can show it again without
// granting it twice.
struct DungeonDiceBattleResultDTO {
    int earnedItemCount = 0;
    int earnedBonusItemCount = 0;
    int nextTotalItemCount = 0;
    int rewardGroupId = 0;
    int rewardDetailGroupId = 0;
    DungeonPartyParameterDTO prevPartyParamInfo;
    DungeonPartyParameterDTO currPartyParamInfo;

    std::vector<BonusItemDTO> bossRewardList;  // not stored: comes from the master data

    std::string serialize() const;
    void parse(const std::string& text);  // missing numbers become 0
};
