#pragma once
#include "DataModel/ClothesEntity.h"
#include "DataModel/EventExchangeItemEntity.h"

// Clothes that an event's exchange offers.
struct EventExchangeClothesDTO : EventExchangeItemEntity {
    ClothesEntity clothes;
};
