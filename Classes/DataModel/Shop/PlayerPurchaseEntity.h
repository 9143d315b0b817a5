#pragma once
#include "DataModel/DAO/Columns.h"

// The player's credentials at the game's server: row 1, once the server has issued them.
struct PlayerPurchaseEntity {
    TABLE("player_purchase")
    COLUMN(int, id)
    COLUMN(std::string, user_id, Integer)
    COLUMN(std::string, token)
    COLUMN(std::string, sid)  // the player's id towards the support team

    PlayerPurchaseEntity() { id = 1; }
};
