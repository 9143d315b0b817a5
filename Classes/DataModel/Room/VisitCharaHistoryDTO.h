#pragma once
#include "DataModel/Room/PlayerVisitCharaHistoryEntity.h"

// A visit that is over, with the visitor's name and comment.
struct VisitCharaHistoryDTO : PlayerVisitCharaHistoryEntity {
    std::string name, comment;
};
