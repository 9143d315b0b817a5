#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line that is said when the player draws a fortune slip (omikuji) in a town.
struct OmikujiStoryDetailEntity : CommonMonologueEntity {
    TABLE("omikuji_story_detail")
    COLUMN(int, id)
    COLUMN(int, story_id)  // despite its name, the id of the town
    COLUMN(int, type)      // 0: said before the player draws a fortune slip; otherwise after one of this OmikujiType
    COLUMNS_OF(CommonMonologueEntity)
};
