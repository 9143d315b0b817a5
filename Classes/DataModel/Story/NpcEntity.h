#pragma once
#include "DataModel/DAO/Columns.h"

// A character who appears in stories, but does not belong to the party. In stories, the character's number is this id +
// 6.
struct NpcEntity {
    TABLE("npc")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
