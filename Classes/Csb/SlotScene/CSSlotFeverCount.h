#pragma once
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// The games that a fever still lasts. It is there only between show() and its animation "hide".
class CSSlotFeverCount : public BaseCsb {
public:
    explicit CSSlotFeverCount(engine::Node* drawn) : BaseCsb("slot_fever_count.csb", drawn) {}
    bool init() override;
    void show();
    void updateFeverTurnLeft();

private:
    SimpleCsb* _number = nullptr;
};
