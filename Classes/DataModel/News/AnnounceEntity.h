#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct AnnounceEntity : CommonUnlockEntity {
    TABLE("announce")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, id_for_image)  // the event or gacha, for the pictures' file names
    COLUMN(bool, is_startup_popup)
    COLUMN(int, btn_type)  // its label: 1 "to the event", 2 "to the gacha", 3 "to the coins"
    COLUMN(std::string, l_image_path)
    COLUMN(std::string, title)
    COLUMN(std::string, description)
    COLUMN(std::string, list_date)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return l_image_path; }
};
