#pragma once
#include "DataModel/DAO/Columns.h"

// Said when handing out a login bonus.
struct CommonLoginBonusPhraseEntity {
    NO_TABLE
    COLUMN(int, chara_id)
    COLUMN(int, type)
    COLUMN(std::string, phrase)
    COLUMN(std::string, voice_path)
};
