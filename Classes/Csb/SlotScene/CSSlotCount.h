#pragma once
#include "Module/UI/BaseCsb.h"

// Shows how many games the player has left on the slot machine. The counter is hidden when there are no games left.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* layoutNode) : BaseCsb("slot_count.csb", layoutNode) {}
    bool init() override;
    void updateCount();  // shows how many games are left
    // Shows how many games are left. If there are none, hides the counter, and then calls `onHidden`.
    void updateCountAndVisibility(std::function<void()> onHidden);
};
