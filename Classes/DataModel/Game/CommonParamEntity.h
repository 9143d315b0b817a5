#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct CommonParamEntity {
    TABLE("common_param")
    COLUMN(int, id)
    COLUMN(std::int64_t, master_resource_ver)
    COLUMN(int, save_term)    // in days, for a gift in the gift box
    COLUMN(int, save_amount)  // the most gifts that the gift box lists
    COLUMN(int, gacha_history_amount)
    COLUMN(float, max_bgm_volume)
    COLUMN(float, max_se_volume)
    COLUMN(float, max_voice_volume)
    COLUMN(float, default_bgm_volume)
    COLUMN(float, default_se_volume)
    COLUMN(float, default_voice_volume)
    COLUMN(int, share_incentive_interval)
    COLUMN(int, share_incentive_gift_count)
    COLUMN(int, review_display_goal_count)
    COLUMN(int, review_incentive_goal_count)
    COLUMN(int, review_incentive_count)
    COLUMN(int, max_video_count)
    COLUMN(int, recover_video_count)
    COLUMN(std::int64_t, ad_banner_interval)
    COLUMN(int, ad_interstitial_show_interval)
    COLUMN(float, ad_interstitial_show_percent)
    COLUMN(int, ad_interstitial_show_diceroll_count)
    COLUMN(float, native_ad_imp_scale)
    COLUMN(bool, help_visible)
    COLUMN(std::int64_t, master_load_interval)
    // So many seconds after its start, the game restarts at the next change of screens.
    COLUMN(std::int64_t, move_to_title_interval)
    COLUMN(bool, is_datamigration_maintenance)
    COLUMN(bool, is_admob_available)
    COLUMN(int, failed_adstir_video_max_count)
    COLUMN(int, story_all_comp_event_version)
    COLUMN(bool, is_admob_available_ios)
    COLUMN(bool, is_admob_available_android)
    COLUMN(int, failed_adstir_video_max_count_ios)
    COLUMN(int, failed_adstir_video_max_count_android)
    COLUMN(float, failed_video_interstitial_interval_ios)
    COLUMN(float, failed_video_interstitial_interval_android)
    COLUMN(int, push_play_video_ad_btn_max_count)
    COLUMN(bool, regular_back_up_enabled)
    COLUMN(int, regular_back_up_term)  // in seconds, between two backups
};
