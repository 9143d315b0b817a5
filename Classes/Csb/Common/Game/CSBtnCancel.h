#pragma once
#include "Csb/Common/Game/OneTapButton.h"

class CSBtnCancel : public OneTapButton {
public:
    explicit CSBtnCancel(engine::Node* layoutNode = nullptr)
        : OneTapButton("btn_cancel.csb", "btn_cancel", layoutNode) {}
};
