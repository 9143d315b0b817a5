#pragma once
#include "DataModel/Game/CommonZutaUnlockEntity.h"

// Shared by all room items ("make over" items): furniture, wallpapers and posters.
struct CommonMakeOverItemEntity : CommonZutaUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonZutaUnlockEntity)
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, comment)
    COLUMN(int, type)
    COLUMN(bool, is_invalid)
    COLUMN(int, rarity)
    COLUMN(float, shop_order)
    COLUMN(int, ticket)
    COLUMN(int, coin)
    COLUMN(int, earnings)  // free coins for selling the item
    COLUMN(std::string, unlock_hint)
};
