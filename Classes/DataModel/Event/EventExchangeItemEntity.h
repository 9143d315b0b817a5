#pragma once
#include "DataModel/DAO/Columns.h"

// An offer of an event's exchange: a large and a small prize.
struct EventExchangeItemEntity {
    TABLE("event_exchange_item")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // A GoodsCode: furniture, which is the dolls, or clothes, whose id and price stand in the large prize.
    COLUMN(std::string, item_type)
    COLUMN(int, furniture_L_id)
    COLUMN(int, furniture_S_id)
    COLUMN(int, furniture_L_ticket)
    COLUMN(int, furniture_S_ticket)
    COLUMN(std::string, furniture_title)
    COLUMN(std::string, furniture_desc)
    COLUMN(int, rarity)
};
