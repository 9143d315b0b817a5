#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Stays visible after a tap, until its owner hides it.
class CSBtnNext : public CommonButton {
public:
    explicit CSBtnNext(engine::Node* layoutNode = nullptr) : CommonButton("btm_next.csb", "btn_next", layoutNode) {}
};
