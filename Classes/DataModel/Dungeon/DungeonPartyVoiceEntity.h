#pragma once
#include "DataModel/DAO/Columns.h"

// `id`: the character, 1 to 6.
struct DungeonPartyVoiceEntity {
    TABLE("dungeon_party_voice")
    COLUMN(int, id)
    COLUMN(std::string, dice_battle_dice1)
    COLUMN(std::string, dice_battle_dice2)
    COLUMN(std::string, win)
    COLUMN(std::string, lose)
    COLUMN(std::string, retry)
    COLUMN(std::string, give_up)
};
