#pragma once
#include "DataModel/DAO/Columns.h"

struct DungeonMapEntity {
    TABLE("dungeon_map")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, floor)  // the only floor with this map; 0: several floors
    COLUMN(int, map_id)
    COLUMN(std::string, map_type)
    COLUMN(std::string, boss_type)
    COLUMN(int, interval_floor)  // 10: this map is used on every tenth floor; 0: not at intervals
    COLUMN(int, interval_start)
    COLUMN(int, interval_end)
    COLUMN(std::string, rescue_chara_id)  // captives who join after a win, such as "1,3"
    COLUMN(std::string, rescue_chara_clothes_id)
    COLUMN(std::string, chara_dir)
    COLUMN(int, dungeon_boss_chara_id)
    COLUMN(int, story_id_pre_battle)
    COLUMN(int, story_id_after_battle)
    COLUMN(std::string, boss_bg_image)

    static constexpr const char *largeMap = "L", *mediumMap = "M", *bonusArea = "B";
    static constexpr const char *largeBoss = "L", *mediumBoss = "M", *noBoss = "NA";
    bool isBonusArea() const { return map_type == bonusArea; }
    bool isLarge() const { return map_type == largeMap; }
    bool hasLargeBoss() const { return boss_type == largeBoss; }
    bool isMediumWithMediumBoss() const { return map_type == mediumMap && boss_type == mediumBoss; }
    bool isForOneFloor() const { return floor != 0; }
};
