#pragma once
#include "DataModel/DAO/Columns.h"

// An item that the operator takes back from a player. All rows with the same recall_id are carried out together, and
// only once.
struct ItemRecallEntity {
    TABLE("item_recall")
    COLUMN(int, id)
    COLUMN(int, recall_id)
    COLUMN(std::string, sid)  // the id by which the support team knows the player
    COLUMN(int, item_id)      // the server's number for the item
    COLUMN(int, count)
};
