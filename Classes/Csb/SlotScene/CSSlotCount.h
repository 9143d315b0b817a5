#pragma once
#include "Module/UI/BaseCsb.h"

// The games that the player has left on the slot machine.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* layoutNode) : BaseCsb("slot_count.csb", layoutNode) {}
    bool init() override;
    void updateCount();
    void updateCountAndVisibility(std::function<void()> onHidden);
};
