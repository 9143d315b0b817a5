#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The word that bursts over the reels when a fever begins.
class CSSlotFever : public BaseCsb {
public:
    using FeverType = SlotLotteryService::FeverType;

    explicit CSSlotFever(FeverType type)
        : BaseCsb(type == FeverType::UltraFever ? "slot_UltraFever.csb" : "slot_fever.csb") {}
    void startFeverEffect(Ended gone);  // then disappears
};
