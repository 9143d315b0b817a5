#pragma once
#include "DataModel/DAO/Columns.h"

// A story character beyond the six of the party: number id + 6.
struct NpcEntity {
    TABLE("npc")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
