#pragma once
#include "DataModel/DAO/Columns.h"

// For all collaborations. The table has one row.
struct CollaboWordParamEntity {
    TABLE("collabo_word_param")
    COLUMN(int, id)
    COLUMN(std::string, collabo_start_prompt)
    COLUMN(std::string, collabo_end_prompt)
};
