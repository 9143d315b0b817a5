#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// A doll that an event's exchange offers: a piece of furniture in a large and a small size.
struct EventExchangeItemDTO : EventExchangeItemEntity {
    MakeOverItemDTO furnitureL, furnitureS;
};
