#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the casino. Its owner handles the tap.
class CSBtnCasino : public BaseCsb {
public:
    explicit CSBtnCasino(engine::Node* drawn) : BaseCsb("btn_casino.csb", drawn) {}
    void setBtnEnable(bool enabled) {
        getCsb()->setVisible(enabled);
        engine::need<engine::Button>(getCsb(), "btn_casino")->setTouchEnabled(enabled);
    }
};
