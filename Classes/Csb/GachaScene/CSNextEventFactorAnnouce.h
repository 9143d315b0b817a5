#pragma once
#include "Module/UI/BaseCsb.h"

// Says that a gacha's limited furniture of this rarity or a higher one will bring a bonus in the next event.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* layoutNode = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", layoutNode), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
