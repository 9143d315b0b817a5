#pragma once
#include "DataModel/DAO/Columns.h"

// What the dice square gives back, with a line for each character of the party.
struct CommonDiceSquareEntity {
    NO_TABLE
    COLUMN(int, recovery_count)
    COLUMN(float, probability)  // weight in the draw
    COLUMN(std::string, phrase_qzo)
    COLUMN(std::string, phrase_vusk)
    COLUMN(std::string, phrase_mipt)
    COLUMN(std::string, phrase_gwob)
    COLUMN(std::string, phrase_veft)
    COLUMN(std::string, phrase_wemb)
};
