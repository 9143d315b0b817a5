#pragma once
#include "Csb/ShopScene/CSShopBonusItemText.h"

class CSShopGachaListStepUpBonusText : public CSShopBonusItemText {
public:
    explicit CSShopGachaListStepUpBonusText(const BonusItemDTO& item)
        : CSShopBonusItemText(item, "shop_gacha_step_3.csb", "!!おまけ付!!") {}
};
