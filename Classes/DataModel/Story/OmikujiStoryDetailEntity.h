#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line that a character says when the player draws a fortune slip (omikuji) in a town.
struct OmikujiStoryDetailEntity : CommonMonologueEntity {
    TABLE("omikuji_story_detail")
    COLUMN(int, id)
    COLUMN(int, story_id)  // despite its name, the id of the town
    COLUMN(int, type)      // 0: said before the player draws; otherwise the type of the slip after which it is said
    COLUMNS_OF(CommonMonologueEntity)
};
