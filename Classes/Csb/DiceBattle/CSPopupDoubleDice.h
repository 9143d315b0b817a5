#pragma once
#include "Csb/Common/Game/CSPopupUseItem.h"

// Asks whether the next throw is to be made with two dice.
class CSPopupDoubleDice : public CSPopupUseItem {
public:
    explicit CSPopupDoubleDice(std::int64_t owned);
};
