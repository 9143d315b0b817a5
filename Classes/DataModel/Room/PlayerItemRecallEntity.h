#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the items of the ItemRecallEntity rows with this recall_id were taken back.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
