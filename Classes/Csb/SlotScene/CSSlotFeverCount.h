#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The counter of a fever's remaining games. show() makes it visible, and its animation "hide" hides it again.
class CSSlotFeverCount : public BaseCsb {
public:
    explicit CSSlotFeverCount(engine::Node* drawn) : BaseCsb("slot_fever_count.csb", drawn) {}
    bool init() override;
    void show();
    void updateFeverTurnLeft();

private:
    SimpleCsb* _number = nullptr;
};
