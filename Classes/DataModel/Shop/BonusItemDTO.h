#pragma once
#include "DataModel/Shop/CommonItemDTO.h"
#include "DataModel/Shop/CommonItemEntity.h"

// A reward of any kind. CommonItemDTO is only for room items and clothes.
struct BonusItemDTO : CommonItemDTO, CommonItemEntity {
    std::string displayName = {};  // such as "お金500円"
    std::string text = {};         // tells the player what the reward is for; may be empty
};
