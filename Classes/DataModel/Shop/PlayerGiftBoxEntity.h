#pragma once
#include "DataModel/DAO/Columns.h"

// A gift in the gift box.
struct PlayerGiftBoxEntity {
    TABLE("player_gift_box")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, type)  // a GoodsCode, such as "M" for money
    COLUMN(int, param_1)       // the id of the item, or of the event in which the goods are valid
    COLUMN(int, amount)
    COLUMN(std::string, message)
    COLUMN(bool, is_received)
    COLUMN(std::int64_t, created_at, Now)
    COLUMN(int, gcoin_type)  // why the player has got the gift: a value of GCoinID
    COLUMN(bool, is_hide)    // whether the gift box no longer lists the gift
    COLUMN(int, event_item_reward_id)
    COLUMN(std::int64_t, received_at)
    COLUMN(std::string, received_date, "''")
};
