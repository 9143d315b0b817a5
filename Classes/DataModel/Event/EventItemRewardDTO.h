#pragma once
#include "DataModel/Event/EventItemRewardEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

// An item that the player gets for collecting a number of event items.
struct EventItemRewardDTO : CommonItemDTO {
    EventItemRewardEntity reward;
    std::string eventItemName;
};
