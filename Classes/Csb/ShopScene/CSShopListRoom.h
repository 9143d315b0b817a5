#pragma once
#include "Module/UI/BaseCsb.h"

// A row for the shop's lists that offers to make a room wider, for tickets. The price is dimmed while the player has
// too few tickets. At present no screen uses this class.
class CSShopListRoom : public BaseCsb {
public:
    CSShopListRoom() : BaseCsb("shop_list_room.csb") {}
    bool init() override;
    void setPrice(int tickets);
    void activatePriceIfPossible();

    std::function<void()> onTouchItem;

private:
    int _price = 0;
};
