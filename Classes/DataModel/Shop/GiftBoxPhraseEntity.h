#pragma once
#include "DataModel/DAO/Columns.h"

// Shown with a kind of gift.
struct GiftBoxPhraseEntity {
    TABLE("gift_box_phrase")
    COLUMN(int, id)
    COLUMN(std::string, phrase)
};
