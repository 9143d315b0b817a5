#pragma once
#include "DataModel/DAO/Columns.h"

struct VisitSubCharaCommentEntity {
    TABLE("visit_sub_chara_comment")
    COLUMN(int, id)
    COLUMN(int, sub_chara_id)
    COLUMN(std::string, comment)
};
