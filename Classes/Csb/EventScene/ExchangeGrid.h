#pragma once
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "engine/ui/Widget.h"

// Makes a grid of the clothes or dolls that an event sells for doll tickets, in rows of three. A tap on an offer calls
// `selected`.
namespace ExchangeGrid {

engine::Widget* ofClothes(int eventId, std::function<void(const EventExchangeClothesDTO&)> selected);
engine::Widget* ofDolls(int eventId, std::function<void(const EventExchangeItemDTO&)> selected);

}  // namespace ExchangeGrid
