#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// A doll that an event's exchange offers. A doll is a piece of furniture, and comes in a large and a small size.
struct EventExchangeItemDTO : EventExchangeItemEntity {
    MakeOverItemDTO furnitureL, furnitureS;
};
