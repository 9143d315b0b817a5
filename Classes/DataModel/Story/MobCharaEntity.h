#pragma once
#include "DataModel/DAO/Columns.h"

// A speaker who has a name and no figure.
struct MobCharaEntity {
    TABLE("mob_chara")
    COLUMN(int, id)
    COLUMN(std::string, name)
};
