#pragma once
#include "DataModel/Shop/CommonItemDTO.h"
#include "DataModel/Shop/CommonItemEntity.h"

// An item of any kind as reward lists show it: its code and number, with the room item or clothes that they name.
struct BonusItemDTO : CommonItemDTO, CommonItemEntity {
    std::string displayName;  // "お金500円"
    std::string text;         // what it is given for, where a list says so
};
