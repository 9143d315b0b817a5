#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The cancel button. It hides itself on the first tap.
class CSBtnCancel : public CommonButton {
public:
    explicit CSBtnCancel(engine::Node* drawn = nullptr) : CommonButton("btn_cancel.csb", "btn_cancel", drawn) {}

protected:
    void tapped() override;
};
