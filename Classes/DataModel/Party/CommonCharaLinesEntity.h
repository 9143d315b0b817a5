#pragma once
#include "DataModel/DAO/Columns.h"

// Recurring lines of a character, as texts and voices. During a collaboration, those of CollaboCharaEntity replace
// those of CharaEntity.
struct CommonCharaLinesEntity {
    NO_TABLE
    COLUMN(std::string, dice_recovery_comment)
    COLUMN(std::string, review_comment_incentive)
    COLUMN(std::string, review_comment)
    COLUMN(std::string, comming_soon_comment)
    COLUMN(std::string, event_standby_comment)
    COLUMN(std::string, video_square_failed_comment)
    COLUMN(std::string, video_square_event_item_failed_comment)
    COLUMN(std::string, video_square_event_item_comment)
    COLUMN(std::string, voice_dice_cuttin)
    COLUMN(std::string, voice_dice_recovery)
    COLUMN(std::string, voice_dice_recover_event)
    COLUMN(std::string, voice_chara_select)
    COLUMN(std::string, voice_video_square_reward)
    COLUMN(std::string, voice_video_square_failed)
};
