#pragma once
#include "Module/UI/BaseCsb.h"

// Offers to make a room wider, for tickets. No screen uses it at present.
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
