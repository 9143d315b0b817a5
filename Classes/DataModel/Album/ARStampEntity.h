#pragma once
#include "DataModel/Game/CommonZutaUnlockEntity.h"

// A picture to print on AR photos.
struct ARStampEntity : CommonZutaUnlockEntity {
    TABLE("ar_stamp")
    COLUMN(int, id)
    COLUMN(std::string, image)
    COLUMNS_OF(CommonZutaUnlockEntity)

    const std::string& file() const { return image; }
};
