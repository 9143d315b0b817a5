#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The "receive" button. After a tap it is locked until its owner unlocks it.
class CSBtnReceive : public CommonButton {
public:
    explicit CSBtnReceive(engine::Node* drawn = nullptr) : CommonButton("btn_MebuGet.csb", "btn_get", drawn) {}

protected:
    void tapped() override;
};
