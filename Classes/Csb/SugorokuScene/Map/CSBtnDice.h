#pragma once
#include "Module/UI/BaseCsb.h"

// Throws the dice. Shows the time until all have recovered, and is grey without any.
class CSBtnDice : public BaseCsb {
public:
    explicit CSBtnDice(engine::Node* layoutNode) : BaseCsb("btn_Dice.csb", layoutNode) {}
    bool init() override;
    void updateUI();  // when the number of dice has changed
};
