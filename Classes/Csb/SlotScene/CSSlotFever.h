#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The title at the beginning of a fever: some games in which the slot machine pays more.
class CSSlotFever : public BaseCsb {
public:
    using FeverType = SlotLotteryService::FeverType;

    explicit CSSlotFever(FeverType type)
        : BaseCsb(type == FeverType::UltraFever ? "slot_UltraFever.csb" : "slot_fever.csb") {}
    // Also removes this node.
    void startFeverEffect(std::function<void()> onGone);
};
