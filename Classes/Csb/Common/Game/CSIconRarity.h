#pragma once
#include "Module/UI/BaseCsb.h"

// The stars that show an item's rarity.
class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* layoutNode) : BaseCsb("icon_rarity.csb", layoutNode) {}
    void setRarity(int rarity);  // shows from one star for 0 to four stars for 3; other values show none
};
