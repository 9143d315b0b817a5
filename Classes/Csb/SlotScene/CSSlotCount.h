#pragma once
#include "Module/UI/BaseCsb.h"

// Shows how many games the player has left on the slot machine.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* layoutNode) : BaseCsb("slot_count.csb", layoutNode) {}
    bool init() override;
    void updateCount();
    // If no games are left, hides the counter, and then calls `onHidden`.
    void updateCountAndVisibility(std::function<void()> onHidden);
};
