#pragma once
#include "DataModel/DAO/Columns.h"

// How a boss's tall figure looks in a situation.
struct RealCharaActionPatternEntity {
    TABLE("real_chara_action_pattern")
    COLUMN(int, id)
    COLUMN(int, pattern_id)
    COLUMN(std::string, action)  // DEFAULT, CUTIN, ATK, DMG, CRDMG, MISS, WIN or LOSE
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
};
