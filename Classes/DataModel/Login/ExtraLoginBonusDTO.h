#pragma once
#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Shop/BonusItemDTO.h"

// An extra login bonus with its item.
struct ExtraLoginBonusDTO : ExtraLoginBonusEntity {
    BonusItemDTO item;
};
