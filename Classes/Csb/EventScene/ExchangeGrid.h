#pragma once
#include "DataModel/Event/EventExchangeClothesDTO.h"
#include "DataModel/Event/EventExchangeItemDTO.h"
#include "engine/ui/Widget.h"

// Lays out the offers of an event's exchange in rows of three.
namespace ExchangeGrid {

engine::Widget* ofClothes(int eventId, std::function<void(const EventExchangeClothesDTO&)> selected);
engine::Widget* ofDolls(int eventId, std::function<void(const EventExchangeItemDTO&)> selected);

}  // namespace ExchangeGrid
