#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line that a character says in every quiz.
struct QuizeStoryCommonDetailEntity : CommonMonologueEntity {
    TABLE("quize_story_common_detail")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(std::string, type)  // "S": said at the start; "T": said when the time is up
    COLUMN(float, probability)
    COLUMNS_OF(CommonMonologueEntity)
};
