#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerPurchaseHistoryEntity {
    TABLE("player_purchase_history")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(std::string, transaction_id)
    COLUMN(int, os_type)
    COLUMN(std::int64_t, created_at)
};
