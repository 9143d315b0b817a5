#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line of a story, which two characters play.
struct CommonStoryEntity : CommonMonologueEntity {
    NO_TABLE
    COLUMNS_OF(CommonMonologueEntity)
    COLUMN(int, story_id)
    COLUMN(int, bg_id)  // the background's picture, bg_story_%03d.jpg
    COLUMN(std::string, bg_effect)
    COLUMN(std::string, cutin_image_path)  // empty: none, and the last one disappears
    COLUMN(int, talking_chara)             // 0 the left one, 1 the right one, 2 both
    COLUMN(int, left_chara_id)             // 1 to 6: the party; above: NpcEntity of this number - 6
    COLUMN(int, right_chara_id)            // -1: nobody
    COLUMN(int, right_clothes)
    COLUMN(int, right_anim)
    COLUMN(int, right_pose)
    COLUMN(int, right_face)
};
