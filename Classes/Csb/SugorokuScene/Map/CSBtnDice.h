#pragma once
#include "Module/UI/BaseCsb.h"

// The button that throws the dice. Shows the time until all dice have recovered, and is grey while there are none.
class CSBtnDice : public BaseCsb {
public:
    explicit CSBtnDice(engine::Node* layoutNode) : BaseCsb("btn_Dice.csb", layoutNode) {}
    bool init() override;
    void updateUI();  // when the number of dice has changed
};
