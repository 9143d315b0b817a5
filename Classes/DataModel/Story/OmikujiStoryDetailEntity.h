#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line around the drawing of a fortune slip.
struct OmikujiStoryDetailEntity : CommonMonologueEntity {
    TABLE("omikuji_story_detail")
    COLUMN(int, id)
    COLUMN(int, story_id)  // the destination
    COLUMN(int, type)      // 0 before the draw, else the kind of slip that was drawn
    COLUMNS_OF(CommonMonologueEntity)
};
