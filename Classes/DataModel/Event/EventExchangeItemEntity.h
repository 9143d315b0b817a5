#pragma once
#include "DataModel/DAO/Columns.h"

// An offer of an event's exchange: a large and a small prize.
struct EventExchangeItemEntity {
    TABLE("event_exchange_item")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // A GoodsCode: that of furniture, for dolls, or of clothes. The id and price of clothes are in the furniture_L
    // columns.
    COLUMN(std::string, item_type)
    COLUMN(int, furniture_L_id)
    COLUMN(int, furniture_S_id)
    COLUMN(int, furniture_L_ticket)
    COLUMN(int, furniture_S_ticket)
    COLUMN(std::string, furniture_title)
    COLUMN(std::string, furniture_desc)
    COLUMN(int, rarity)
};
