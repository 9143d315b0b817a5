#pragma once
#include "DataModel/Event/EventExchangeItemEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// A doll: a piece of furniture in a large and a small size.
struct EventExchangeItemDTO : EventExchangeItemEntity {
    MakeOverItemDTO furnitureL, furnitureS;
};
