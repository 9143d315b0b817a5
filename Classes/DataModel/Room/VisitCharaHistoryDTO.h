#pragma once
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"

// A visit that is over, with what the visitor says about it.
struct VisitCharaHistoryDTO : PlayerVisitCharaHistoryEntity {
    std::string comment;
};
