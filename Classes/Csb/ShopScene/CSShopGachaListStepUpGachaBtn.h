#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// Below a step-up gacha's steps: the number of the next one, the button to draw, and the link to the odds.
class CSShopGachaListStepUpGachaBtn : public BaseCsb {
public:
    explicit CSShopGachaListStepUpGachaBtn(const GachaBaseEntity& gacha)
        : BaseCsb("shop_gacha_step_4.csb"), _gacha(gacha) {}
    bool init() override;

    std::function<void()> onTapDetailBtn;  // for the odds

private:
    GachaBaseEntity _gacha;
};
