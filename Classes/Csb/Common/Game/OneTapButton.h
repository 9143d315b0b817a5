#pragma once
#include "Csb/Common/Game/CommonButton.h"

// A CommonButton that hides itself on the first tap.
class OneTapButton : public CommonButton {
protected:
    using CommonButton::CommonButton;
    void tapped() override {
        hide();
        CommonButton::tapped();
    }
};
