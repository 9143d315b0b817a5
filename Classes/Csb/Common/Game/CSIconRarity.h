#pragma once
#include "Module/UI/BaseCsb.h"

class CSIconRarity : public BaseCsb {
public:
    explicit CSIconRarity(engine::Node* layoutNode) : BaseCsb("icon_rarity.csb", layoutNode) {}
    void setRarity(int rarity);  // 0 to 3 show one to four stars; any other number hides the stars
};
