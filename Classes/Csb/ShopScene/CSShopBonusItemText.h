#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// One line that shows a bonus of a purchase: its icon and amount. Room items and clothes have no icon. Its origin is
// its middle.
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
    std::string _praise;  // the text after the item
};
