#pragma once
#include "DataModel/DAO/Columns.h"

struct CommonLoginBonusPhraseEntity {
    NO_TABLE
    COLUMN(int, chara_id)
    COLUMN(int, type)
    COLUMN(std::string, phrase)
    COLUMN(std::string, voice_path)
};
