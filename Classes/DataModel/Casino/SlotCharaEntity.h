#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// How the casino's host, who is shown with the slot machine, reacts to a result of the game.
struct SlotCharaEntity : CommonUnlockEntity {
    TABLE("slot_chara")
    COLUMN(int, id)
    COLUMN(int, type)  // a SlotLotteryService::Result; 0: the player wins nothing
    COLUMN(int, param)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, voice)
    COLUMNS_OF(CommonUnlockEntity)
};
