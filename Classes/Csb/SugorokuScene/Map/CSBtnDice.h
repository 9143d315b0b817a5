#pragma once
#include "Module/UI/BaseCsb.h"

// The button that throws the dice. The button shows the time until all dice have recovered, and is grey while the
// player has no dice.
class CSBtnDice : public BaseCsb {
public:
    explicit CSBtnDice(engine::Node* layoutNode) : BaseCsb("btn_Dice.csb", layoutNode) {}
    bool init() override;
    // Call this when the number of dice has changed.
    void updateUI();
};
