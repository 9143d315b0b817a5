#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// Writes on a button what a round of games costs now. Returns whether it said another price: call it again on a tap, as
// prices change with the time of day, and let the player see the new one before paying it.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string shown = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != shown;
}
