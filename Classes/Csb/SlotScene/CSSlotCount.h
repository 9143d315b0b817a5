#pragma once
#include "Module/UI/BaseCsb.h"

// Shows how many games the player has left on the slot machine. The counter is hidden when there are no games left.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* layoutNode) : BaseCsb("slot_count.csb", layoutNode) {}
    bool init() override;
    void updateCount();  // shows how many games are left
    // Hides the counter when no games are left, and then calls `onHidden`.
    void updateCountAndVisibility(std::function<void()> onHidden);
};
