#pragma once
#include "Csb/Common/Game/OneTapButton.h"

// The cancel button.
class CSBtnCancel : public OneTapButton {
public:
    explicit CSBtnCancel(engine::Node* drawn = nullptr) : OneTapButton("btn_cancel.csb", "btn_cancel", drawn) {}
};
