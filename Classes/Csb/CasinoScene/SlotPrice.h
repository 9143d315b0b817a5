#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// Writes the current price of playing on the slot machine, which depends on the time of day, into `price`. Returns
// whether it has changed. Call this again before the player pays, else the player might pay a price that was never on
// the screen.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string previous = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != previous;
}
