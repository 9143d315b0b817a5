#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The button for a premiere gacha's daily draw or, after it, when the next one is available.
class CSPremiereGachaBtn : public BaseCsb {
public:
    explicit CSPremiereGachaBtn(const GachaBaseEntity& gacha) : BaseCsb("shop_gacha_list3_11.csb"), _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void updateCoinCount();  // also whether the draw is still available

    GachaBaseEntity _gacha;
};
