#pragma once
#include "DataModel/DAO/Columns.h"

struct EventGachaEntity {
    TABLE("event_gacha")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, gacha_id)
};
