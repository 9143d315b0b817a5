#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The minus button. It is visible only between show() and hide().
class CSBtnDecrease : public CommonButton {
public:
    explicit CSBtnDecrease(engine::Node* drawn = nullptr) : CommonButton("btn_decrease.csb", "btn_decrease", drawn) {}
    bool init() override;
    void show();
    void hide() override;
};
