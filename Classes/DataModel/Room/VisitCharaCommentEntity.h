#pragma once
#include "DataModel/DAO/Columns.h"

struct VisitCharaCommentEntity {
    TABLE("visit_chara_comment")
    COLUMN(int, id)
    COLUMN(int, clothes_id)
    COLUMN(std::string, comment)
};
