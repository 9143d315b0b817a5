#pragma once
#include "Module/UI/BaseCsb.h"

// The stars that show an item's rarity.
class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* drawn) : BaseCsb("icon_rarity.csb", drawn) {}
    void setRarity(int rarity);  // 0 to 3; anything else shows none
};
