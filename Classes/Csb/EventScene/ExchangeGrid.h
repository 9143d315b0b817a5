#pragma once
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "engine/ui/Widget.h"

// The clothes or dolls (a kind of furniture) that an event sells for doll tickets.
namespace ExchangeGrid {

engine::Widget* createClothesGrid(int eventId, std::function<void(const EventExchangeClothesDTO&)> onSelected);
engine::Widget* createDollGrid(int eventId, std::function<void(const EventExchangeItemDTO&)> onSelected);

}  // namespace ExchangeGrid
