#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The row with the button for a premiere gacha's daily draw. After the draw, the row says when the next draw is
// available.
class CSPremiereGachaBtn : public BaseCsb {
public:
    explicit CSPremiereGachaBtn(const GachaBaseEntity& gacha) : BaseCsb("shop_gacha_list3_11.csb"), _gacha(gacha) {}
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    // Shows whether the daily draw is still available.
    void updateCoinCount();

    GachaBaseEntity _gacha;
};
