#pragma once
#include "DataModel/Story/CommonMonologueEntity.h"

struct QuizeStoryDetailEntity : CommonMonologueEntity {
    TABLE("quize_story_detail")
    COLUMN(int, id)
    COLUMN(int, quize_id)
    COLUMN(int, type)                 // 0: the question; 1: after the right answer; 2: after a wrong one
    COLUMN(std::string, choice_type)  // "P": the answers are pictures
    COLUMN(std::string, choice_correct)
    COLUMN(std::string, choice_incorrect)
    COLUMN(std::string, choice_incorrect_2)  // only for difficulty 1 and 2
    COLUMN(std::string, choice_incorrect_3)  // only for difficulty 2
    COLUMNS_OF(CommonMonologueEntity)

    QuizeStoryDetailEntity() = default;
    // For a line that all quizzes share.
    explicit QuizeStoryDetailEntity(const CommonMonologueEntity& line) : CommonMonologueEntity(line) {
        bg_effect_group = 0;
        mob_chara_id.clear();
        type = -1;
    }

    bool hasPictures() const { return choice_type == "P"; }
};
