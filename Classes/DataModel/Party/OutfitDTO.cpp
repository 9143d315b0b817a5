#include "DataModel/Party/OutfitDTO.h"
#include "DataModel/Rows.h"

OutfitDTO::OutfitDTO(int clothesId)
    : ClothesEntity(rowOrBlank<ClothesEntity>(clothesId)), wearer(rowOrBlank<CharaEntity>(chara_id)) {}
