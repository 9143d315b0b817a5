#pragma once
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "Module/UI/BaseCsb.h"

// Says which items the player's next ten draws guarantee.
class CSGacha10BonusBalloon : public BaseCsb {
public:
    explicit CSGacha10BonusBalloon(const Gacha10BonusEntity& bonus)
        : BaseCsb("shop_gacha_list3_8.csb"), _bonus(bonus) {}
    bool init() override;

private:
    Gacha10BonusEntity _bonus;
};
