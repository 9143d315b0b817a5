#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Hides itself on the first tap.
class OneTapButton : public CommonButton {
protected:
    using CommonButton::CommonButton;
    void tapped() override {
        hide();
        CommonButton::tapped();
    }
};
