#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

// A wallpaper.
struct BgEntity : CommonMakeOverItemEntity {
    TABLE("bg")
    COLUMNS_OF(CommonMakeOverItemEntity)
    COLUMN(std::string, image)
    COLUMN(std::string, poster_pos_1)  // "x,y"
    COLUMN(std::string, poster_pos_2)

    const std::string& file() const { return image; }
};
