#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

struct RoomEntity : CommonMakeOverItemEntity {
    TABLE("room")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(int, add_coin)
    COLUMN(std::string, add_title)
    COLUMN(std::string, add_comment)
    COLUMN(int, extend_ticket)
    COLUMN(int, extend_coin)
    COLUMN(std::string, extend_title)
    COLUMN(std::string, extend_comment)
    COLUMN(std::string, unlock_hint)
    COLUMNS_OF(CommonZutaUnlockEntity)
};
