#pragma once
#include "DataModel/DAO/Columns.h"

// What a sub character says on a visit.
struct VisitSubCharaCommentEntity {
    TABLE("visit_sub_chara_comment")
    COLUMN(int, id)
    COLUMN(int, sub_chara_id)
    COLUMN(std::string, comment)
};
