#pragma once
#include "DataModel/DAO/Columns.h"

// One of the six main characters, with the lines and voices for the game's standing situations.
struct CharaEntity {
    TABLE("chara")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(int, default_clothes_id)
    COLUMN(std::string, description)
    COLUMN(std::string, dice_recovery_comment)
    COLUMN(std::string, interstitial_comment)
    COLUMN(std::string, review_comment_incentive)
    COLUMN(std::string, review_comment)
    COLUMN(std::string, comming_soon_comment)
    COLUMN(std::string, event_standby_comment)
    COLUMN(std::string, video_square_failed_comment)
    COLUMN(std::string, video_square_event_item_failed_comment)
    COLUMN(std::string, video_square_event_item_comment)
    COLUMN(std::string, gacha_1_appeal)
    COLUMN(std::string, gacha_10_appeal)
    COLUMN(int, max_level)
    COLUMN(std::string, voice_dice_cuttin)
    COLUMN(std::string, voice_dice_recovery)
    COLUMN(std::string, voice_dice_recover_event)
    COLUMN(std::string, voice_chara_select)
    COLUMN(std::string, voice_haert_max)  // several, separated by ","; one is drawn
    COLUMN(std::string, voice_kick_out)
    COLUMN(std::string, voice_video_square_reward)
    COLUMN(std::string, voice_video_square_failed)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
