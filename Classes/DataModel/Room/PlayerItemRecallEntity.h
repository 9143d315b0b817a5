#pragma once
#include "DataModel/DAO/Columns.h"

// A recall that was carried out, so that it is not repeated. `id` is the recall_id of its ItemRecallEntity rows.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
