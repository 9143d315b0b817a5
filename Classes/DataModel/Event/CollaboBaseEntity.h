#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "Utils/StringUtil.h"

// A collaboration with another work, whose clothes the characters can wear.
struct CollaboBaseEntity : CommonUnlockEntity {
    TABLE("collabo_base")
    COLUMN(int, id)
    COLUMN(std::string, collabo_name)
    COLUMN(int, story_id)
    COLUMN(std::int64_t, collabo_resource_ver)
    COLUMN(std::string, voice_collabo_title)
    COLUMN(std::string, notification_appeal)
    COLUMN(bool, is_play_collabo_chara_voice_in_chara_select)
    COLUMNS_OF(CommonUnlockEntity)

    CollaboBaseEntity() { id = 1; }

    std::string file() const { return PWUtils::StringUtil::format("u_sp_%03d_TOP_scene.csb", id); }
};
