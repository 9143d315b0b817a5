#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// The price depends on the time of day. Returns whether it has changed. Call this again before the player pays, so that
// nobody pays a price that was not on the screen.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string previous = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != previous;
}
