#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The one draw that a premiere gacha has each day. Once it is used up, the row says when the next one comes.
class CSPremiereGachaBtn : public BaseCsb {
public:
    explicit CSPremiereGachaBtn(const GachaBaseEntity& gacha) : BaseCsb("shop_gacha_list3_11.csb"), _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void updateCoinCount();

    GachaBaseEntity _gacha;
};
