#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Party/ClothesEntity.h"

struct EventExchangeClothesDTO : EventExchangeItemEntity {
    ClothesEntity clothes;
};
