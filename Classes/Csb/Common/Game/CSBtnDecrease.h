#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The button with a minus sign, which opens a room's visit history. It is visible only between show() and hide().
class CSBtnDecrease : public CommonButton {
public:
    explicit CSBtnDecrease(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_decrease.csb", "btn_decrease", layoutNode) {}
    bool init() override;
    void show();
    void hide() override;
};
