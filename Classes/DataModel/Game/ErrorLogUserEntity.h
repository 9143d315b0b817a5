#pragma once
#include "DataModel/DAO/Columns.h"

// A player whose data the support team needs, to find an error.
struct ErrorLogUserEntity {
    TABLE("error_log_user")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, sid)  // the id by which the support team knows the player
};
