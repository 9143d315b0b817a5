#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Closes a popup or a page, and leaves with the first tap.
class CSBtnClose : public CommonButton {
public:
    explicit CSBtnClose(engine::Node* drawn = nullptr) : CommonButton("btn_close.csb", "btn_close", drawn) {}
    void show() { playAnimation("in"); }

protected:
    void tapped() override;
};
