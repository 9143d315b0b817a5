#pragma once
#include "DataModel/DAO/Columns.h"

// An offer of an event's exchange, where the player buys prizes for doll tickets. A "doll" is a piece of furniture, and
// comes in a large and a small size. Other offers are clothes.
struct EventExchangeItemEntity {
    TABLE("event_exchange_item")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // The GoodsCode of the prize: furniture (a doll) or clothes. For clothes, the furniture_L columns have their id and
    // price.
    COLUMN(std::string, item_type)
    COLUMN(int, furniture_L_id)
    COLUMN(int, furniture_S_id)
    COLUMN(int, furniture_L_ticket)
    COLUMN(int, furniture_S_ticket)
    COLUMN(std::string, furniture_title)
    COLUMN(std::string, furniture_desc)
    COLUMN(int, rarity)
};
