#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the recall with this id (ItemRecallEntity::recall_id) was carried out, so that it is not
// repeated.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
