#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// How the host beside the slot machine reacts to a result.
struct SlotCharaEntity : CommonUnlockEntity {
    TABLE("slot_chara")
    COLUMN(int, id)
    COLUMN(int, type)  // a SlotLotteryService::Result; 0: no win
    COLUMN(int, param)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, voice)
    COLUMNS_OF(CommonUnlockEntity)
};
