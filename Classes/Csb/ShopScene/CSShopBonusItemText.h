#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// One line that tells what comes on top of a purchase: a picture of it, and how much. Things for rooms and clothes have
// no picture. Its origin is its middle.
class CSShopBonusItemText : public BaseCsb {
public:
    explicit CSShopBonusItemText(const BonusItemDTO& item)
        : CSShopBonusItemText(item, "popup_shop_C_list2_text.csb", "") {}
    bool init() override;

protected:
    CSShopBonusItemText(const BonusItemDTO& item, std::string file, std::string praise)
        : BaseCsb(std::move(file)), _item(item), _praise(std::move(praise)) {}

private:
    BonusItemDTO _item;
    std::string _praise;  // after the item
};
