#pragma once
#include "Module/UI/BaseCsb.h"

// Tells from which rarity on the limited furniture of a gacha will help in the next event.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* drawn = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", drawn), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
