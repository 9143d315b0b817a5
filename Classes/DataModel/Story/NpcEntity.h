#pragma once
#include "DataModel/DAO/Columns.h"

// A story character outside of the party. The lines of stories refer to the character by this id + 6, as the ids 1 to 6
// are the party.
struct NpcEntity {
    TABLE("npc")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
