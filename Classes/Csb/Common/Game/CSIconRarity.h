#pragma once
#include "Module/UI/BaseCsb.h"

// The stars that show an item's rarity.
class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* layoutNode) : BaseCsb("icon_rarity.csb", layoutNode) {}
    void setRarity(int rarity);  // 0 to 3: shows `rarity` + 1 stars; else none
};
