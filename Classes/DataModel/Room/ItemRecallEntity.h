#pragma once
#include "DataModel/DAO/Columns.h"

// An item that the operator takes back from a player, as after an error. This is done once.
struct ItemRecallEntity {
    TABLE("item_recall")
    COLUMN(int, id)
    COLUMN(int, recall_id)
    COLUMN(std::string, sid)  // the id by which the support team knows the player
    COLUMN(int, item_id)      // the server's number for the item
    COLUMN(int, count)
};
