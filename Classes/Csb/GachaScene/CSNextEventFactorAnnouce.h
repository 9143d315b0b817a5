#pragma once
#include "Module/UI/BaseCsb.h"

// The notice that a gacha's limited furniture will give the player a bonus in the next event, if the furniture has the
// given rarity or a higher one. The shop and the news about a gacha show this notice.
class CSNextEventFactorAnnouce : public BaseCsb {
public:
    explicit CSNextEventFactorAnnouce(int rarity, engine::Node* layoutNode = nullptr)
        : BaseCsb("shop_gacha_list3_7.csb", layoutNode), _rarity(rarity) {}
    bool init() override;

private:
    int _rarity;
};
