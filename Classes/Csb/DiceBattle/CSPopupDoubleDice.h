#pragma once
#include "Csb/Common/Game/CSPopupUseItem.h"

// An item lets the player throw two dice in a battle.
class CSPopupDoubleDice : public CSPopupUseItem {
public:
    explicit CSPopupDoubleDice(std::int64_t owned);
};
