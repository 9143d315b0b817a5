#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

// A line of a story, and how the characters look meanwhile.
struct CommonStoryEntity : CommonMonologueEntity {
    NO_TABLE
    COLUMNS_OF(CommonMonologueEntity)
    COLUMN(int, story_id)
    COLUMN(int, bg_id)  // the picture bg_story_%03d.jpg
    COLUMN(std::string, bg_effect)
    COLUMN(std::string, cutin_image_path)  // a picture in front of the characters; "": none
    COLUMN(int, talking_chara)             // a StoryLine::Talking
    COLUMN(int, left_chara_id)             // 1 to 6: the party; from 7: 6 + the id of an NpcEntity
    COLUMN(int, right_chara_id)            // as left_chara_id; -1: nobody
    COLUMN(int, right_clothes)
    COLUMN(int, right_anim)
    COLUMN(int, right_pose)
    COLUMN(int, right_face)
};
