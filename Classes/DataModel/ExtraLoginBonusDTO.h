#pragma once
#include "DataModel/BonusItemDTO.h"
#include "DataModel/ExtraLoginBonusEntity.h"

// An extra login bonus with its item.
struct ExtraLoginBonusDTO : ExtraLoginBonusEntity {
    BonusItemDTO item;
};
