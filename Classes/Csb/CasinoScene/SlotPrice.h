#pragma once
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

// Shows on a button what a round of games costs now, and returns whether that has changed. Prices depend on the time of
// day: call this on a tap, too, and let the player see a new price before paying it.
inline bool updateSlotPrice(engine::Text* price) {
    const std::string shown = price->text();
    price->setText(std::to_string(casino()->getSlotCostInfo().value_or(CasinoCostEntity()).cost));
    return price->text() != shown;
}
