#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Party/ClothesEntity.h"

// Clothes that an event's exchange offers.
struct EventExchangeClothesDTO : EventExchangeItemEntity {
    ClothesEntity clothes;
};
