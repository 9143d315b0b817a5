#pragma once
#include "DataModel/DAO/Columns.h"

// A story that the player has seen.
struct PlayerCharaStoryEntity {
    TABLE("player_chara_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id, "1")
};
