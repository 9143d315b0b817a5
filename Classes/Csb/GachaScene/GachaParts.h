#pragma once
#include "DataModel/Gacha10BonusEntity.h"
#include "Module/UI/BaseCsb.h"

// What gachas promise, in the shop's list and under the cards of a draw.

// What the next ten draws are sure to hold.
class CSGacha10BonusBalloon : public BaseCsb {
public:
    explicit CSGacha10BonusBalloon(const Gacha10BonusEntity& bonus)
        : BaseCsb("shop_gacha_list3_8.csb"), _bonus(bonus) {}
    bool init() override;

private:
    Gacha10BonusEntity _bonus;
};

// From which rarity on the limited furniture will help in the next event.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* drawn = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", drawn), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
