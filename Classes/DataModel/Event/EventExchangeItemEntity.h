#pragma once
#include "DataModel/DAO/Columns.h"

// A prize that the player can buy with the doll tickets of an event: clothes, or a piece of furniture (a "doll") in a
// large and a small size.
struct EventExchangeItemEntity {
    TABLE("event_exchange_item")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // The GoodsCode of furniture or clothes. For clothes, the furniture_L columns have their id and price.
    COLUMN(std::string, item_type)
    COLUMN(int, furniture_L_id)
    COLUMN(int, furniture_S_id)
    COLUMN(int, furniture_L_ticket)
    COLUMN(int, furniture_S_ticket)
    COLUMN(std::string, furniture_title)
    COLUMN(std::string, furniture_desc)
    COLUMN(int, rarity)
};
