#pragma once
#include "DataModel/DAO/Columns.h"

// A story character outside of the party. Stories refer to this id + 6, as 1 to 6 are the party.
struct NpcEntity {
    TABLE("npc")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
