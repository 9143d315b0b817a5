#pragma once
#include "DataModel/DAO/Columns.h"

// real_chara is the boss's tall figure, sd_chara the small one.
struct DungeonBossCharaEntity {
    TABLE("dungeon_boss_chara")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(int, real_chara_id)
    COLUMN(int, sd_chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, sd_clothes_id)
    COLUMN(std::int64_t, atk_base)
    COLUMN(std::int64_t, hp_base)
    COLUMN(double, dice_battle_miss_rate)
    COLUMN(double, dice_battle_boss_atk_factor)
    COLUMN(int, dice_battle_full_recover_duration)  // in seconds, from 0 HP
    COLUMN(int, real_chara_action_pattern_id)
    COLUMN(float, real_chara_pos_y_in_battle)
    COLUMN(float, real_chara_pos_y_in_cutin)
    COLUMN(std::string, voice_path_cutin)
    COLUMN(std::string, voice_path_atk)
    COLUMN(std::string, voice_path_dmg)
    COLUMN(std::string, voice_path_crdmg)
    COLUMN(std::string, voice_path_miss)
};
