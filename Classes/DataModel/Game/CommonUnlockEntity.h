#pragma once
#include "DataModel/DAO/Columns.h"

// The schedule of a row of master data: when the row is available to the player, and in which versions of the app. An
// empty text, or "0", sets no limit. A type of rows can have a function file(), which returns the name of a picture or
// layout: if this file is missing, as in an older version of the app, the row is not available.
struct CommonUnlockEntity {
    NO_TABLE
    COLUMN(std::string, unlock_s_time)
    COLUMN(std::string, unlock_e_time)
    COLUMN(std::string, unlock_s_date)  // "2024/1/31"
    COLUMN(std::string, unlock_e_date)
    COLUMN(std::string, unlock_dow)  // days of the week
    COLUMN(std::string, unlock_app_id)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)  // the oldest version that shows the row, such as "1.2.3"
};
