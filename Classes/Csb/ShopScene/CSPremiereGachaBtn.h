#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// A premiere gacha can be drawn once a day. After the draw, this button says that there is none left today.
class CSPremiereGachaBtn : public BaseCsb {
public:
    explicit CSPremiereGachaBtn(const GachaBaseEntity& gacha) : BaseCsb("shop_gacha_list3_11.csb"), _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void updateCoinCount();  // also whether the draw is still available

    GachaBaseEntity _gacha;
};
