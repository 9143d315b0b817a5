#pragma once
#include "Module/UI/BaseCsb.h"

// The look of the button that leads to the casino. Its owner says what a tap does.
class CSBtnCasino : public BaseCsb {
public:
    explicit CSBtnCasino(engine::Node* drawn) : BaseCsb("btn_casino.csb", drawn) {}
    void setBtnEnable(bool enabled) {
        getCsb()->setVisible(enabled);
        engine::need<engine::Button>(getCsb(), "btn_casino")->setTouchEnabled(enabled);
    }
};
