#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Leads from the casino's lobby to what medals buy.
class CSBtnExchange : public CommonButton {
public:
    explicit CSBtnExchange(engine::Node* drawn)
        : CommonButton("btn_ClearingHouse_casino.csb", "btn_ClearingHouse_casino", drawn) {}
};
