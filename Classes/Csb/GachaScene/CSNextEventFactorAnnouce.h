#pragma once
#include "Module/UI/BaseCsb.h"

// The notice that a gacha's limited furniture, from the given rarity upwards, will raise what the next event earns.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* layoutNode = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", layoutNode), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
