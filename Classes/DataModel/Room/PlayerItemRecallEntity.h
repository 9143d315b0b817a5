#pragma once
#include "DataModel/DAO/Columns.h"

// Notes that the recall with this recall_id was carried out.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
