#pragma once
#include "Csb/ShopScene/CSShopBonusItemText.h"

// One line that tells what comes on top of a step of a step-up gacha.
class CSShopGachaListStepUpBonusText : public CSShopBonusItemText {
public:
    explicit CSShopGachaListStepUpBonusText(const BonusItemDTO& item)
        : CSShopBonusItemText(item, "shop_gacha_step_3.csb", "!!おまけ付!!") {}
};
