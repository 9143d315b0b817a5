#pragma once
#include "DataModel/DAO/Columns.h"

// An item recall that was carried out, by its id.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
