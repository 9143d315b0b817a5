#pragma once
#include "DataModel/DAO/Columns.h"

// A character's story that has been played.
struct PlayerCharaStoryEntity {
    TABLE("player_chara_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id, "1")
};
