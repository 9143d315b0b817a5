#pragma once
#include "DataModel/Login/ExtraLoginBonusEntity.h"
#include "DataModel/Shop/BonusItemDTO.h"

struct ExtraLoginBonusDTO : ExtraLoginBonusEntity {
    BonusItemDTO item;
};
