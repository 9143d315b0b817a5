#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The title that appears over the reels when a fever begins: a number of games in which the slot machine pays more.
class CSSlotFever : public BaseCsb {
public:
    using FeverType = SlotLotteryService::FeverType;

    explicit CSSlotFever(FeverType type)
        : BaseCsb(type == FeverType::UltraFever ? "slot_UltraFever.csb" : "slot_fever.csb") {}
    void startFeverEffect(Ended gone);  // at its end, calls `gone` and removes this node
};
