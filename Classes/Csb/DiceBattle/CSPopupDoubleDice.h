#pragma once
#include "Csb/Common/Game/CSPopupUseItem.h"

// Asks whether the next throw of a battle is to be made with two dice, which costs an item.
class CSPopupDoubleDice : public CSPopupUseItem {
public:
    explicit CSPopupDoubleDice(std::int64_t owned);
};
