#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Story/TutorialPhase.h"

// 60 frames a second, 30, or 60 only while the dice roll.
enum class Quality { High, Low, HighForDice };

// The table has one row.
struct PlayerEntity {
    TABLE("player")
    COLUMN(int, id)
    COLUMN(std::int64_t, yen)
    COLUMN(int, dest_id, "13")  // a town; 0: still to be chosen
    COLUMN(int, area_id, "3")
    COLUMN(std::string, caravan_pos, "'67,68'")  // the party's square, "x,y"
    COLUMN(int, caravan_direction, "1")
    COLUMN(int, curr_steps)       // since the last goal
    COLUMN(int, dice_count, "3")  // throws left
    COLUMN(int, goal_count)
    COLUMN(std::int64_t, dice_count_fully_recovered_at)
    COLUMN(int, available_video_count)  // reward videos left for today
    COLUMN(std::int64_t, next_video_count_recover_at)
    COLUMN(std::int64_t, next_share_recover_at)  // when sharing brings a reward again
    COLUMN(int, ticket)
    COLUMN(Quality, quality)
    COLUMN(std::string, app_ver, "'0.0.0'")
    COLUMN(std::string, old_app_ver, "'0.0.0'")  // at the last start
    COLUMN(std::string, resource_ver, "'0'")     // of the downloaded resource packs
    COLUMN(std::int64_t, first_played_at, Now)
    COLUMN(std::int64_t, last_played_at, Now)
    COLUMN(TutorialPhase, tutorial_phase)
    COLUMN(int, login_bonus_phase, "1")  // the current series of login bonuses
    COLUMN(int, login_bonus_day)         // bonuses received from this series
    // The last TotalCompEntity that an older version of the app has granted: no gift up to this id may be granted
    // again.
    COLUMN(int, curr_total_comp_id)
    COLUMN(std::int64_t, next_login_bonus_earned_at)
    COLUMN(std::int64_t, last_interstitial_ad_displayed_at, Now)
    COLUMN(std::int64_t, last_purchase_appeal_displayed_at, Now)
    COLUMN(bool, is_daily_shared)
    COLUMN(db::Unused, is_review)
    COLUMN(db::Unused, not_review)
    COLUMN(int, common_version)
    COLUMN(int, sugoroku_version)
    COLUMN(int, room_version)
    COLUMN(int, story_version)
    COLUMN(int, quize_story_version)
    COLUMN(int, event_version)
    COLUMN(int, compensation_version)
    COLUMN(int, launch_fever_version)
    COLUMN(float, bgm_volume, "-1.0")  // below 0 until the first start has set all three volumes
    COLUMN(float, se_volume, "-1.0")
    COLUMN(float, voice_volume, "-1.0")
    COLUMN(int, enable_push, "1")
    COLUMN(bool, enable_noti_dice, "1")
    COLUMN(bool, enable_noti_new_chara, "1")
    COLUMN(bool, enable_noti_enemy_chara, "1")
    COLUMN(int, already_download_masterdata)
    COLUMN(bool, did_review)  // never ask for a review again
    COLUMN(bool, did_incentive_review)
    COLUMN(bool, is_first_review, "1")
    COLUMN(bool, is_first_incentive_review, "1")
    COLUMN(std::string, review_app_version, "'0.0.0'")
    COLUMN(bool, is_notification_initialized)
    COLUMN(int, current_room_id, "1")
    COLUMN(bool, is_first_room_change, "1")
    COLUMN(std::int64_t, last_master_loaded_at)
    COLUMN(std::int64_t, last_launched_at)
    COLUMN(bool, is_in_event_sugoroku)
    COLUMN(int, current_update_video_limit_id, "-1")  // an UpdateVideoLimitEntity; -1: none
    COLUMN(int, failed_adstir_video_count)
    // The analytics are told when the player has unlocked the stories of all towns, and again after new towns were
    // added, which raises CommonParamEntity::story_all_comp_event_version. This is its value when they were last told.
    COLUMN(int, last_sent_story_all_comp_event_version)
    COLUMN(bool, is_finished_album_tutorial)
    COLUMN(bool, should_clear_cache)
    COLUMN(bool, is_seen_video_ad_in_video_square)
    COLUMN(bool, is_seen_video_ad_in_dice_recovery)
    COLUMN(bool, is_deleted_unused_capture_file)
    COLUMN(int, casino_version)
    COLUMN(bool, is_lobi_score_less_than_local_score)
    COLUMN(int, collaboration_version)
    COLUMN(bool, has_used_ar)
    COLUMN(bool, did_send_ar_camera_used_event)
    COLUMN(int, dungeon_version)
    COLUMN(bool, is_auto_dice_mode)
    COLUMN(bool, is_auto_battle_dice_mode)

    static constexpr db::FirstRow firstRow{"id", "1"};
    PlayerEntity() { id = 1; }
};
