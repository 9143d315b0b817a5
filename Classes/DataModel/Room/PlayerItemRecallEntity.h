#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the recall with this id (ItemRecallEntity::recall_id) was carried out.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
