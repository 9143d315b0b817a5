#pragma once
#include "DataModel/DAO/Columns.h"

// When a row of master data is open to the player. An empty text, or "0", sets no limit. New tables also reach apps
// that have not been updated, and these lack the files of what is new: a row type names in file() the one without which
// nothing of it could be seen, and where that is missing, the row is not open.
struct CommonUnlockEntity {
    NO_TABLE
    COLUMN(std::string, unlock_s_time)
    COLUMN(std::string, unlock_e_time)
    COLUMN(std::string, unlock_s_date)  // "2024/1/31"
    COLUMN(std::string, unlock_e_date)
    COLUMN(std::string, unlock_dow)  // days of the week
    COLUMN(std::string, unlock_app_id)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)  // the oldest app that shows the row, "major.minor.patch"
};
