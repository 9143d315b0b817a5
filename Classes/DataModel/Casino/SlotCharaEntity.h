#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A host's reaction to a result of the slot machine.
struct SlotCharaEntity : CommonUnlockEntity {
    TABLE("slot_chara")
    COLUMN(int, id)
    COLUMN(int, type)  // the result of the game, as in SlotLotteryService::Result; 0: the player wins nothing
    COLUMN(int, param)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, voice)
    COLUMNS_OF(CommonUnlockEntity)
};
