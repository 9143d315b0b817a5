#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Locked after a tap, until its owner unlocks it.
class CSBtnReceive : public CommonButton {
public:
    explicit CSBtnReceive(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_MebuGet.csb", "btn_get", layoutNode) {}

protected:
    void tapped() override;
};
