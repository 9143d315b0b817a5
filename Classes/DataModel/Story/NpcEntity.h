#pragma once
#include "DataModel/DAO/Columns.h"

// A story character who does not belong to the party. The lines of stories name the character by this id + 6.
struct NpcEntity {
    TABLE("npc")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
