#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Gives up what was begun, and leaves with the first tap.
class CSBtnCancel : public CommonButton {
public:
    explicit CSBtnCancel(engine::Node* drawn = nullptr) : CommonButton("btn_cancel.csb", "btn_cancel", drawn) {}

protected:
    void tapped() override;
};
