#pragma once
#include "DataModel/Event/EventItemRewardEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

struct EventItemRewardDTO : CommonItemDTO {
    EventItemRewardEntity reward;
    std::string eventItemName;
};
