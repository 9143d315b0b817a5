#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// Shows how many games of a fever are left. show() makes this node visible, and the animation "hide" hides it again.
class CSSlotFeverCount : public BaseCsb {
public:
    explicit CSSlotFeverCount(engine::Node* layoutNode) : BaseCsb("slot_fever_count.csb", layoutNode) {}
    bool init() override;
    void show();
    void updateFeverTurnLeft();

private:
    SimpleCsb* _number = nullptr;
};
