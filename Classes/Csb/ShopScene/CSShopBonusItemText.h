#pragma once
#include "DataModel/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// One line that tells what comes on top of a purchase: a picture of it, and how much. Things for rooms and clothes have
// no picture. Its origin is its middle.
class CSShopBonusItemText : public BaseCsb {
public:
    explicit CSShopBonusItemText(const BonusItemDTO& item, std::string praise = "")
        : BaseCsb("popup_shop_C_list2_text.csb"), _item(item), _praise(std::move(praise)) {}
    bool init() override;

private:
    BonusItemDTO _item;
    std::string _praise;  // after it
};
