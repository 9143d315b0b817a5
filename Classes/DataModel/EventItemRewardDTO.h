#pragma once
#include "DataModel/CommonItemDTO.h"
#include "DataModel/EventItemRewardEntity.h"

// An item that an event gives for collected event items.
struct EventItemRewardDTO : CommonItemDTO {
    EventItemRewardEntity reward;
    std::string eventItemName;
};
