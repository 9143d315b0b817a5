#pragma once
#include "Module/UI/BaseCsb.h"

// The button that throws, with the time until all dice are back.
class CSBtnDice : public BaseCsb {
public:
    explicit CSBtnDice(engine::Node* drawn) : BaseCsb("btn_Dice.csb", drawn) {}
    bool init() override;
    void updateUI();
};
