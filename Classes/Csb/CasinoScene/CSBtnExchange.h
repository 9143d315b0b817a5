#pragma once
#include "Csb/Common/Game/CommonButton.h"

class CSBtnExchange : public CommonButton {
public:
    explicit CSBtnExchange(engine::Node* layoutNode)
        : CommonButton("btn_ClearingHouse_casino.csb", "btn_ClearingHouse_casino", layoutNode) {}
};
