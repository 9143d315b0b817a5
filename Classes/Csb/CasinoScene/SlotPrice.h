#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// Shows what a number of games on the slot machine costs now. Returns true if the price has changed since the last
// call: it depends on the time of day. So call this on a tap, too, and let the player see a new price before paying it.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string shown = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != shown;
}
