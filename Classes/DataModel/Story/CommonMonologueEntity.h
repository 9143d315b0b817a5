#pragma once
#include "DataModel/DAO/Columns.h"

// A line of a single speaker, who stands on the left.
struct CommonMonologueEntity {
    NO_TABLE
    COLUMN(int, bg_effect_group)
    COLUMN(int, bg_conv_win)           // the speech window's picture, story_%02d.png
    COLUMN(std::string, mob_chara_id)  // the MobCharaEntity with the speaker's name; "": none
    COLUMN(int, left_clothes)
    COLUMN(int, left_anim)
    COLUMN(int, left_pose)
    COLUMN(int, left_face)
    COLUMN(std::string, voice_path)
    COLUMN(std::string, phrase)
};
