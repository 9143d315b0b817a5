#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerCollaboEntity {
    TABLE("player_collabo")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, collabo_id)
    COLUMN(bool, is_show_collabo_story)
    COLUMN(bool, has_gotten_collabo_clothes)
};
