#pragma once
#include "DataModel/DAO/Columns.h"

// The player's credentials at the game's server: row 1, once the server has issued them.
struct PlayerPurchaseEntity {
    TABLE("player_purchase")
    COLUMN(int, id)
    COLUMN(std::string, user_id, Integer)
    COLUMN(std::string, token)
    COLUMN(std::string, sid)  // the id by which the support team knows the player

    PlayerPurchaseEntity() { id = 1; }
};
