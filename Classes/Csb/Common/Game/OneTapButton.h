#pragma once
#include "Csb/Common/Game/CommonButton.h"

class OneTapButton : public CommonButton {
protected:
    using CommonButton::CommonButton;
    void tapped() override {
        hide();
        CommonButton::tapped();
    }
};
