#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"

// Something that the player once drew, and the name of the gacha that gave it.
struct GachaHistoryDTO {
    std::string gachaName;
    MakeOverItemDTO item;
    PlayerGachaItemHistoryEntity history;
};
