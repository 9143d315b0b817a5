#pragma once
#include "DataModel/DAO/Columns.h"

struct DungeonBaseEntity {
    TABLE("dungeon_base")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, init_chara_id)
    COLUMN(int, rule_image_count)
};
