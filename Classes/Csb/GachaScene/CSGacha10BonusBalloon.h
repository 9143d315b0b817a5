#pragma once
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "Module/UI/BaseCsb.h"

// The speech balloon that says which items the player's next ten draws guarantee. The balloon appears in the shop's
// list, and below the results of ten draws.
class CSGacha10BonusBalloon : public BaseCsb {
public:
    explicit CSGacha10BonusBalloon(const Gacha10BonusEntity& bonus)
        : BaseCsb("shop_gacha_list3_8.csb"), _bonus(bonus) {}
    bool init() override;

private:
    Gacha10BonusEntity _bonus;
};
