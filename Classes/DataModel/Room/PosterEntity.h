#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

struct PosterEntity : CommonMakeOverItemEntity {
    TABLE("poster")
    COLUMNS_OF(CommonMakeOverItemEntity)
    COLUMN(std::string, image)
    COLUMN(std::string, image_L)

    const std::string& file() const { return image; }
};
