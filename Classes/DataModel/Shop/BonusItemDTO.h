#pragma once
#include "DataModel/Shop/CommonItemDTO.h"
#include "DataModel/Shop/CommonItemEntity.h"

// An item of any kind as lists of rewards show it: by its code and number, with the thing or the clothes they name.
struct BonusItemDTO : CommonItemDTO, CommonItemEntity {
    std::string displayName;  // "お金500円"
    std::string text;         // what it is given for, where a list says so
};
