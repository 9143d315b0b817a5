#pragma once
#include "DataModel/Party/CommonCharaLinesEntity.h"

// During a collaboration, replaces the same columns of CharaEntity.
struct CollaboCharaEntity : CommonCharaLinesEntity {
    TABLE("collabo_chara")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMN(int, chara_id)
    COLUMN(int, collabo_clothes_id)
    COLUMN(std::string, collabo_chara_name)
    COLUMN(int, collabo_chara_story_clothes_id)
    COLUMNS_OF(CommonCharaLinesEntity)
};
