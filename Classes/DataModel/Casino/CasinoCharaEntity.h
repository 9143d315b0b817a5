#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A host, who welcomes the player, and comments on the games.
struct CasinoCharaEntity : CommonUnlockEntity {
    TABLE("casino_chara")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, message_slot)
    COLUMN(std::string, promo_in_slot_text)
    COLUMN(std::string, finish_casino_term_text)
    COLUMN(std::string, voice_to_visit_slot)
    COLUMNS_OF(CommonUnlockEntity)
};
