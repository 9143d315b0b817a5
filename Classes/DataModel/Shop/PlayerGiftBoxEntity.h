#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerGiftBoxEntity {
    TABLE("player_gift_box")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, type)  // a GoodsCode, such as "M"
    COLUMN(int, param_1)       // the item's id or, for goods that are valid only in one event, the event's id
    COLUMN(int, amount)
    COLUMN(std::string, message)
    COLUMN(bool, is_received)
    COLUMN(std::int64_t, created_at, Now)
    COLUMN(int, gcoin_type)  // why the player got the gift: a GCoinID, such as LoginBonus
    COLUMN(bool, is_hide)
    COLUMN(int, event_item_reward_id)
    COLUMN(std::int64_t, received_at)
    COLUMN(std::string, received_date, "''")
};
