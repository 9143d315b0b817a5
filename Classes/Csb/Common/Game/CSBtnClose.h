#pragma once
#include "Csb/Common/Game/OneTapButton.h"

class CSBtnClose : public OneTapButton {
public:
    explicit CSBtnClose(engine::Node* layoutNode = nullptr) : OneTapButton("btn_close.csb", "btn_close", layoutNode) {}
    void show() { playAnimation("in"); }
};
