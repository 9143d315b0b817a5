#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the casino. The screen decides what a tap does.
class CSBtnCasino : public BaseCsb {
public:
    explicit CSBtnCasino(engine::Node* layoutNode) : BaseCsb("btn_casino.csb", layoutNode) {}
    void setBtnEnable(bool enabled) {  // shows or hides the button
        getCsb()->setVisible(enabled);
        engine::need<engine::Button>(getCsb(), "btn_casino")->setTouchEnabled(enabled);
    }
};
