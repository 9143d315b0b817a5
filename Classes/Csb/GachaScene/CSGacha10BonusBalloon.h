#pragma once
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "Module/UI/BaseCsb.h"

// The balloon that says what the player's next ten draws guarantee. It appears in the shop's list and below a draw's
// results.
class CSGacha10BonusBalloon : public BaseCsb {
public:
    explicit CSGacha10BonusBalloon(const Gacha10BonusEntity& bonus)
        : BaseCsb("shop_gacha_list3_8.csb"), _bonus(bonus) {}
    bool init() override;

private:
    Gacha10BonusEntity _bonus;
};
