#pragma once
#include "Module/UI/BaseCsb.h"

class CSBtnCasino : public BaseCsb {
public:
    explicit CSBtnCasino(engine::Node* layoutNode) : BaseCsb("btn_casino.csb", layoutNode) {}
    void setBtnEnable(bool enabled) {
        getCsb()->setVisible(enabled);
        engine::need<engine::Button>(getCsb(), "btn_casino")->setTouchEnabled(enabled);
    }
};
