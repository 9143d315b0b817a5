#pragma once
#include "Module/UI/BaseCsb.h"

// The stars that show an item's rarity.
class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* layoutNode) : BaseCsb("icon_rarity.csb", layoutNode) {}
    void setRarity(int rarity);  // shows `rarity` + 1 stars; shows none if `rarity` is not 0 to 3
};
