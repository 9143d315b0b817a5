#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/PlayerGachaItemHistoryEntity.h"

struct GachaHistoryDTO {
    std::string gachaName;
    MakeOverItemDTO item;
    PlayerGachaItemHistoryEntity history;
};
