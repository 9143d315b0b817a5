#pragma once
#include "Module/UI/BaseCsb.h"

// The notice that a gacha's limited furniture will give a bonus in the next event, from the given rarity upwards.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* drawn = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", drawn), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
