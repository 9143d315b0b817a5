#pragma once
#include "DataModel/DAO/Columns.h"

// An item that is taken back from one player, once.
struct ItemRecallEntity {
    TABLE("item_recall")
    COLUMN(int, id)
    COLUMN(int, recall_id)
    COLUMN(std::string, sid)  // the player's server id
    COLUMN(int, item_id)
    COLUMN(int, count)
};
