#pragma once
#include "DataModel/Shop/CommonItemDTO.h"
#include "DataModel/Shop/CommonItemEntity.h"

// A reward of any kind, with its name. For a room item or clothes, the base CommonItemDTO has the item itself.
struct BonusItemDTO : CommonItemDTO, CommonItemEntity {
    std::string displayName = {};  // such as "お金500円"
    std::string text = {};         // the reason for the reward; may be empty
};
