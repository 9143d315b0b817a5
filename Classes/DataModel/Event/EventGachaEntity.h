#pragma once
#include "DataModel/DAO/Columns.h"

// A gacha that belongs to an event.
struct EventGachaEntity {
    TABLE("event_gacha")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, gacha_id)
};
