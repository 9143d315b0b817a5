#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// Below the steps of a step-up gacha: which one is the player's next, the button that draws it, and the way to its
// odds.
class CSShopGachaListStepUpGachaBtn : public BaseCsb {
public:
    explicit CSShopGachaListStepUpGachaBtn(const GachaBaseEntity& gacha)
        : BaseCsb("shop_gacha_step_4.csb"), _gacha(gacha) {}
    bool init() override;

    std::function<void()> onTapDetailBtn;

private:
    GachaBaseEntity _gacha;
};
