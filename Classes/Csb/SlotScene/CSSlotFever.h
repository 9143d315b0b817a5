#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Casino/SlotLotteryService.h"

// The title that appears in front of the reels when a fever begins. A fever lasts for some games, in which the slot
// machine pays more.
class CSSlotFever : public BaseCsb {
public:
    using FeverType = SlotLotteryService::FeverType;

    explicit CSSlotFever(FeverType type)
        : BaseCsb(type == FeverType::UltraFever ? "slot_UltraFever.csb" : "slot_fever.csb") {}
    // At the end, calls `onGone`, and removes this node.
    void startFeverEffect(std::function<void()> onGone);
};
