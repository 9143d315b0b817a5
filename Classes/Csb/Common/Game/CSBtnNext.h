#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The "next" button.
class CSBtnNext : public CommonButton {
public:
    explicit CSBtnNext(engine::Node* drawn = nullptr) : CommonButton("btm_next.csb", "btn_next", drawn) {}
};
