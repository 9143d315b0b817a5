#pragma once
#include "Csb/ShopScene/CSShopBonusItemText.h"

// One line that shows a bonus of a step-up gacha's step.
class CSShopGachaListStepUpBonusText : public CSShopBonusItemText {
public:
    explicit CSShopGachaListStepUpBonusText(const BonusItemDTO& item)
        : CSShopBonusItemText(item, "shop_gacha_step_3.csb", "!!おまけ付!!") {}
};
