#pragma once
#include "DataModel/DAO/Columns.h"

// What a visitor says in these clothes.
struct VisitCharaCommentEntity {
    TABLE("visit_chara_comment")
    COLUMN(int, id)
    COLUMN(int, clothes_id)
    COLUMN(std::string, comment)
};
