#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// Furniture that an event's exchange offers: a large and a small piece.
struct EventExchangeItemDTO : EventExchangeItemEntity {
    MakeOverItemDTO furnitureL, furnitureS;
};
