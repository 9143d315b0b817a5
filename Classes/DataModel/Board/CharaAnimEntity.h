#pragma once
#include "DataModel/DAO/Columns.h"

// A character in the popup that offers a video.
struct CharaAnimEntity {
    TABLE("chara_anim")
    COLUMN(int, id)
    COLUMN(int, video_reward_type)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
    COLUMN(std::string, message)
};
