#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct DungeonParamEntity {
    TABLE("dungeon_param")
    COLUMN(int, id)
    COLUMN(double, dice_battle_critical_rate)
    COLUMN(double, dice_battle_critical_dmg_rate)
    COLUMN(std::string, level_color)
    COLUMN(std::string, atk_color)
    COLUMN(std::string, hp_color)
    COLUMN(double, boss_reward_factor_m)  // for the event items of a win against a medium boss
    COLUMN(double, boss_reward_factor_l)
    COLUMN(int, floor_max)
    COLUMN(std::int64_t, party_atk_base)
    COLUMN(std::int64_t, party_hp_base)
    COLUMN(int, retry_cost_coin)
    COLUMN(int, retry_cost_oden)  // oden is a dish
    COLUMN(int, purchase_double_dice_shop_detail_id)
    COLUMN(std::string, retry_oden_text)
    COLUMN(std::string, retry_coin_text)
    COLUMN(std::string, resume_battle_text)
    COLUMN(std::string, resume_battle_pre_story_text)
    COLUMN(std::string, resume_battle_after_story_text)
    COLUMN(std::string, area_name_text)
    COLUMN(std::string, return_back_text)
    COLUMN(std::string, bonus_area_name_text)
};
