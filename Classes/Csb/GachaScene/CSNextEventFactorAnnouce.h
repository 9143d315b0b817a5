#pragma once
#include "Module/UI/BaseCsb.h"

// The notice in the shop that some of a gacha's furniture will bring the player a bonus in the next event: the limited
// furniture of the given rarity or a higher rarity.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* layoutNode = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", layoutNode), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
