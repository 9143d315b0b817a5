#pragma once
#include "Module/UI/BaseCsb.h"

// The button that throws the dice. It shows the time until all dice have recovered, and is grey while there are none.
class CSBtnDice : public BaseCsb {
public:
    explicit CSBtnDice(engine::Node* layoutNode) : BaseCsb("btn_Dice.csb", layoutNode) {}
    bool init() override;
    void updateUI();  // shows the time until all dice have recovered; call this when their number has changed
};
