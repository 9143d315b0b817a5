#pragma once
#include "DataModel/DAO/Columns.h"

// Sold for an event's doll tickets: clothes, or furniture (a "doll") in a large and a small size.
struct EventExchangeItemEntity {
    TABLE("event_exchange_item")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // The GoodsCode of furniture or clothes. Clothes use the furniture_L columns.
    COLUMN(std::string, item_type)
    COLUMN(int, furniture_L_id)
    COLUMN(int, furniture_S_id)
    COLUMN(int, furniture_L_ticket)
    COLUMN(int, furniture_S_ticket)
    COLUMN(std::string, furniture_title)
    COLUMN(std::string, furniture_desc)
    COLUMN(int, rarity)
};
