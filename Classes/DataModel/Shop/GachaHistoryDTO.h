#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"

// An item that the player has drawn, and the name of the gacha.
struct GachaHistoryDTO {
    std::string gachaName;
    MakeOverItemDTO item;
    PlayerGachaItemHistoryEntity history;
};
