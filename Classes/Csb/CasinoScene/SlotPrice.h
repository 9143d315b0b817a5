#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// Shows the current price of playing on the slot machine, which depends on the time of day. Returns true if `price` has
// shown another one until now. So call this before the player pays, too, else a new price would be paid unseen.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string previous = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != previous;
}
