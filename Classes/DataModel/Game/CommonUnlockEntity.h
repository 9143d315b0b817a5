#pragma once
#include "DataModel/DAO/Columns.h"

// When a row of master data is available, and in which versions of the app. An empty text, or "0", sets no limit. If a
// row type has a function file(), a row whose picture or layout of this name is missing, as in an older app, is not
// available.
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
