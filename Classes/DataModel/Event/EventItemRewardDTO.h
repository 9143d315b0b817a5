#pragma once
#include "DataModel/Event/EventItemRewardEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

// An item that an event gives for collected event items.
struct EventItemRewardDTO : CommonItemDTO {
    EventItemRewardEntity reward;
    std::string eventItemName;
};
