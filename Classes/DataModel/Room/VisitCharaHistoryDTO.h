#pragma once
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"

struct VisitCharaHistoryDTO : PlayerVisitCharaHistoryEntity {
    std::string name, comment;
};
