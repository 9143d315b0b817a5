#pragma once
#include "DataModel/DAO/Columns.h"

// Badges for what the player has not looked at yet. The table has one row.
struct PlayerNotiEntity {
    TABLE("player_noti")
    COLUMN(int, id)
    COLUMN(int, has_new_chara_story_1)
    COLUMN(int, has_new_chara_story_2)
    COLUMN(int, has_new_chara_story_3)
    COLUMN(int, has_new_chara_story_4)
    COLUMN(int, has_new_chara_story_5)
    COLUMN(int, has_new_chara_story_6)
    COLUMN(int, has_new_gift)

    static constexpr db::FirstRow firstRow{"id", "1"};
};
