#pragma once
#include "DataModel/CommonItemDTO.h"
#include "DataModel/ExtraLoginBonusEntity.h"

// An item of an extra login bonus.
struct ExtraLoginBonusDTO : CommonItemDTO {
    ExtraLoginBonusEntity bonus;
};
