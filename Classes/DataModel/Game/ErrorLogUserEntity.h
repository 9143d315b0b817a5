#pragma once
#include "DataModel/DAO/Columns.h"

// A player whose data the support team needs.
struct ErrorLogUserEntity {
    TABLE("error_log_user")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, sid)  // the player's id for the support team
};
