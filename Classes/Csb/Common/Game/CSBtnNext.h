#pragma once
#include "Csb/Common/Game/CommonButton.h"

class CSBtnNext : public CommonButton {
public:
    explicit CSBtnNext(engine::Node* layoutNode = nullptr) : CommonButton("btm_next.csb", "btn_next", layoutNode) {}
};
