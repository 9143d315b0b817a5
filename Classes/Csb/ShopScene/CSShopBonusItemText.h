#pragma once
#include "DataModel/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// One line that tells what comes on top of a purchase: a picture of it, and how much. Things for rooms and clothes have
// no picture. Its origin is its middle.
class CSShopBonusItemText : public BaseCsb {
public:
    explicit CSShopBonusItemText(const BonusItemDTO& item) : BaseCsb("popup_shop_C_list2_text.csb"), _item(item) {}
    bool init() override;

private:
    BonusItemDTO _item;
};
