#pragma once
#include "DataModel/DAO/Columns.h"

// The player's id and token at the game's server. The table is empty until the server has given them to the player.
struct PlayerPurchaseEntity {
    TABLE("player_purchase")
    COLUMN(int, id)
    COLUMN(std::string, user_id, Integer)
    COLUMN(std::string, token)
    COLUMN(std::string, sid)  // the id by which the support team knows the player

    PlayerPurchaseEntity() { id = 1; }  // the id of the table's only row
};
