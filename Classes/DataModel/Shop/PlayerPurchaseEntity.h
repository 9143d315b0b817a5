#pragma once
#include "DataModel/DAO/Columns.h"

// The player's credentials at the game's server. The table is empty until the server has given them.
struct PlayerPurchaseEntity {
    TABLE("player_purchase")
    COLUMN(int, id)
    COLUMN(std::string, user_id, Integer)
    COLUMN(std::string, token)
    COLUMN(std::string, sid)  // the player's id for the support team

    PlayerPurchaseEntity() { id = 1; }  // the table's only row
};
