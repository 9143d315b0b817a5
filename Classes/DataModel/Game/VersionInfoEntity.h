#pragma once
#include "DataModel/DAO/Columns.h"

// The newest archives of master data, and the oldest app that can use them. The table has one row.
struct VersionInfoEntity {
    TABLE("version_info")
    COLUMN(int, id)
    COLUMN(int, common_version)
    COLUMN(int, sugoroku_version)
    COLUMN(int, room_version)
    COLUMN(int, story_version)
    COLUMN(int, quize_story_version)
    COLUMN(int, event_version)
    COLUMN(int, dungeon_version)
    COLUMN(int, compensation_version)
    COLUMN(int, casino_version)
    COLUMN(int, collaboration_version)
    COLUMN(int, every_time_update)  // 1: imports all archives at each start
    COLUMN(std::string, min_version_iOS)
    COLUMN(std::string, min_version_android)  // "major.minor.patch"
    COLUMN(std::string, force_update_link)

    VersionInfoEntity() { id = 1; }
};
