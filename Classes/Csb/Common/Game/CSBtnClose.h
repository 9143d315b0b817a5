#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The close button of a popup or page. It hides itself on the first tap.
class CSBtnClose : public CommonButton {
public:
    explicit CSBtnClose(engine::Node* drawn = nullptr) : CommonButton("btn_close.csb", "btn_close", drawn) {}
    void show() { playAnimation("in"); }

protected:
    void tapped() override;
};
