#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Furniture, a wallpaper or a poster that brings more event items while it is in a room.
struct EventFurnitureEntity : CommonUnlockEntity {
    TABLE("event_furniture")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, type)  // a MakeOverItemType
    COLUMN(int, item_id)
    COLUMN(double, factor)  // 0.1: 10 % more event items
    COLUMNS_OF(CommonUnlockEntity)

    int percent() const { return static_cast<int>(factor * 100 + 1e-9); }  // without 1e-9, 0.29 would become 28
};
