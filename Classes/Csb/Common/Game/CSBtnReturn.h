#pragma once
#include "Csb/Common/Game/CommonButton.h"

class CSBtnReturn : public CommonButton {
public:
    explicit CSBtnReturn(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_Return.csb", "btn_cancel", layoutNode) {}
};
