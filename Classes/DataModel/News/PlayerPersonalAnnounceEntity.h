#pragma once
#include "DataModel/DAO/Columns.h"

// A personal announcement that was shown, by its id.
struct PlayerPersonalAnnounceEntity {
    TABLE("player_personal_announce")
    COLUMN(int, id)
};
