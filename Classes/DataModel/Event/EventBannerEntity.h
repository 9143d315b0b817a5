#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A banner of the menu.
struct EventBannerEntity : CommonUnlockEntity {
    TABLE("event_banner")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, state)
    COLUMN(int, tap_action)
    COLUMN(int, id_for_image)  // the event's id
    COLUMN(std::string, image_path)
    COLUMN(std::string, popup_image_path)
    COLUMN(std::string, link)
    COLUMN(std::string, description)
    COLUMN(int, display_order)
    COLUMN(float, interval)
    COLUMNS_OF(CommonUnlockEntity)

    std::string file() const { return "banner_m/" + image_path + ".png"; }
};
