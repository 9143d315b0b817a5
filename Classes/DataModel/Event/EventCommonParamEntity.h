#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct EventCommonParamEntity {
    TABLE("event_common_param")
    COLUMN(int, id)
    COLUMN(int, ranking_list_limit)
    COLUMN(int, ranking_list_self_limit)
    COLUMN(int, ranking_collection_interval)
    COLUMN(float, video_square_failed_event_item_factor)
    COLUMN(bool, give_event_furniture_bonus_in_video_square)
    COLUMN(bool, ranking_score_diff_threshold)  // a flag, in spite of its name; unused
};
