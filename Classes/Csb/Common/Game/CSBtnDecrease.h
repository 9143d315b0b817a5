#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The minus sign, which opens a room's visit history. Hidden until show().
class CSBtnDecrease : public CommonButton {
public:
    explicit CSBtnDecrease(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_decrease.csb", "btn_decrease", layoutNode) {}
    bool init() override;
    void show();
    void hide() override;
};
