#pragma once
#include "Module/UI/BaseCsb.h"

// The counter of the games that are left on the slot machine. It is hidden when there are none.
class CSSlotCount : public BaseCsb {
public:
    explicit CSSlotCount(engine::Node* drawn) : BaseCsb("slot_count.csb", drawn) {}
    bool init() override;
    void updateCount();
    void updateCountAndVisibility(Ended hidden);  // `hidden` is called only when no games are left
};
