#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line that is said in every quiz.
struct QuizeStoryCommonDetailEntity : CommonMonologueEntity {
    TABLE("quize_story_common_detail")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(std::string, type)  // "S": said at the start of the quiz; "T": when the time for the answer is up
    COLUMN(float, probability)
    COLUMNS_OF(CommonMonologueEntity)
};
