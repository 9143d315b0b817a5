#pragma once
#include "Csb/Common/Game/OneTapButton.h"

// The close button of a popup or page.
class CSBtnClose : public OneTapButton {
public:
    explicit CSBtnClose(engine::Node* drawn = nullptr) : OneTapButton("btn_close.csb", "btn_close", drawn) {}
    void show() { playAnimation("in"); }
};
