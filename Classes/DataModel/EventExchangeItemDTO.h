#pragma once
#include "DataModel/EventExchangeItemEntity.h"
#include "DataModel/MakeOverItemDTO.h"

// Furniture that an event's exchange offers: a large and a small piece.
struct EventExchangeItemDTO : EventExchangeItemEntity {
    MakeOverItemDTO furnitureL, furnitureS;
};
