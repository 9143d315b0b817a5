#pragma once
#include "DataModel/DAO/Columns.h"

// A name that is banned from the rankings.
struct EventNGUserNameEntity {
    TABLE("event_ng_user_name")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, name)
};
