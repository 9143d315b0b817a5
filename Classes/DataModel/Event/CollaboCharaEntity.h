#pragma once
#include "DataModel/DAO/Columns.h"

// What a character wears and says during a collaboration, in place of the same columns of CharaEntity.
struct CollaboCharaEntity {
    TABLE("collabo_chara")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMN(int, chara_id)
    COLUMN(int, collabo_clothes_id)
    COLUMN(std::string, collabo_chara_name)
    COLUMN(int, collabo_chara_story_clothes_id)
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
