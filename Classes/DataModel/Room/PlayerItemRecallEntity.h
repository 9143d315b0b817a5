#pragma once
#include "DataModel/DAO/Columns.h"

// A recall, in which the operator has taken items back from the player. The row marks the recall as done, so that it is
// not repeated. `id` is the recall_id of the ItemRecallEntity rows.
struct PlayerItemRecallEntity {
    TABLE("player_item_recall")
    COLUMN(int, id)
};
