#pragma once
#include "DataModel/DAO/Columns.h"

// One of the results of a dice square, and what each character says then.
struct CommonDiceSquareEntity {
    NO_TABLE
    COLUMN(int, recovery_count)
    COLUMN(float, probability)  // relative to the other rows
    COLUMN(std::string, phrase_qzo)
    COLUMN(std::string, phrase_vusk)
    COLUMN(std::string, phrase_mipt)
    COLUMN(std::string, phrase_gwob)
    COLUMN(std::string, phrase_veft)
    COLUMN(std::string, phrase_wemb)
};
