#pragma once
#include "Module/UI/BaseCsb.h"

// A row for the shop's lists that offers to make a room wider, for tickets. Its price is dimmed while the player has
// too few. At present the shop does not use it.
class CSShopListRoom : public BaseCsb {
public:
    CSShopListRoom() : BaseCsb("shop_list_room.csb") {}
    bool init() override;
    void setPrice(int tickets);
    void activatePriceIfPossible();  // call after the player's tickets have changed

    std::function<void()> onTouchItem;

private:
    int _price = 0;
};
