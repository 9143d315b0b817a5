#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line around the drawing of a fortune slip.
struct OmikujiStoryDetailEntity : CommonMonologueEntity {
    TABLE("omikuji_story_detail")
    COLUMN(int, id)
    COLUMN(int, story_id)  // the id of the town
    COLUMN(int, type)      // 0: before the draw; else the type of the slip
    COLUMNS_OF(CommonMonologueEntity)
};
