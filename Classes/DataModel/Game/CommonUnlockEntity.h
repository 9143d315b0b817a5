#pragma once
#include "DataModel/DAO/Columns.h"

// Tells when a row of master data is available to the player. Other comments call this the schedule of the row. An
// empty text, or "0", sets no limit. Older versions of the app get new rows, too, but not their pictures and layouts.
// So a row type can have a function file(), which returns a file that the row needs. If this file is missing, the row
// is not available.
struct CommonUnlockEntity {
    NO_TABLE
    COLUMN(std::string, unlock_s_time)
    COLUMN(std::string, unlock_e_time)
    COLUMN(std::string, unlock_s_date)  // "2024/1/31"
    COLUMN(std::string, unlock_e_date)
    COLUMN(std::string, unlock_dow)  // the days of the week on which the row is available
    COLUMN(std::string, unlock_app_id)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)  // the oldest version of the app that shows the row, such as "1.2.3"
};
