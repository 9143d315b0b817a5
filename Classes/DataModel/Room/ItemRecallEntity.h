#pragma once
#include "DataModel/DAO/Columns.h"

// The operator takes an item back from a player. Rows with the same recall_id are carried out together, once.
struct ItemRecallEntity {
    TABLE("item_recall")
    COLUMN(int, id)
    COLUMN(int, recall_id)
    COLUMN(std::string, sid)  // the player's id for the support team
    COLUMN(int, item_id)      // the server's number for the item
    COLUMN(int, count)
};
