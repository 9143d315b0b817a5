#pragma once
#include "DataModel/DAO/Columns.h"

struct GiftBoxPhraseEntity {
    TABLE("gift_box_phrase")
    COLUMN(int, id)
    COLUMN(std::string, phrase)
};
