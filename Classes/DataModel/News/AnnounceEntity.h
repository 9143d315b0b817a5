#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct AnnounceEntity : CommonUnlockEntity {
    TABLE("announce")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, id_for_image)       // of the event or gacha, a part of the pictures' file names
    COLUMN(bool, is_startup_popup)  // shown by itself after a start
    COLUMN(int, btn_type)           // the button's label: "to the event" (1), "to the gacha" (2) or "to the coins" (3)
    COLUMN(std::string, l_image_path)
    COLUMN(std::string, title)
    COLUMN(std::string, description)
    COLUMN(std::string, list_date)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return l_image_path; }
};
