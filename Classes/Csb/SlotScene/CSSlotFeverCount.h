#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The remaining games of a fever. Hidden until show().
class CSSlotFeverCount : public BaseCsb {
public:
    explicit CSSlotFeverCount(engine::Node* layoutNode) : BaseCsb("slot_fever_count.csb", layoutNode) {}
    bool init() override;
    void show();
    void updateFeverTurnLeft();

private:
    SimpleCsb* _number = nullptr;
};
