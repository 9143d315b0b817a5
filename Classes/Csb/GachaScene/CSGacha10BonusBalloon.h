#pragma once
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "Module/UI/BaseCsb.h"

// What the player's next ten draws are sure to hold: in the shop's list, and under the things of a draw.
class CSGacha10BonusBalloon : public BaseCsb {
public:
    explicit CSGacha10BonusBalloon(const Gacha10BonusEntity& bonus)
        : BaseCsb("shop_gacha_list3_8.csb"), _bonus(bonus) {}
    bool init() override;

private:
    Gacha10BonusEntity _bonus;
};
