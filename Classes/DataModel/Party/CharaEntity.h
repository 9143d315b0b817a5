#pragma once
#include "DataModel/Party/CommonCharaLinesEntity.h"

// One of the party's six characters.
struct CharaEntity : CommonCharaLinesEntity {
    TABLE("chara")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(int, default_clothes_id)
    COLUMN(std::string, description)
    COLUMN(std::string, interstitial_comment)
    COLUMN(std::string, gacha_1_appeal)
    COLUMN(std::string, gacha_10_appeal)
    COLUMN(int, max_level)
    COLUMN(std::string, voice_haert_max)  // such as "a,b": a random one is played
    COLUMN(std::string, voice_kick_out)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
    COLUMNS_OF(CommonCharaLinesEntity)
};
