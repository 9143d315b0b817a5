#pragma once
#include "Module/UI/BaseCsb.h"

// The stars that show an item's rarity.
class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* layoutNode) : BaseCsb("icon_rarity.csb", layoutNode) {}
    void setRarity(int rarity);  // shows one star for 0, up to four for 3; other values hide them
};
