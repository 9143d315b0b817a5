#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The row below a coin pack that lists the bonuses of a campaign. The row has a line for each bonus, and grows with the
// number of lines.
class CSPopupShopCListBonus : public BaseCsb {
public:
    explicit CSPopupShopCListBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("popup_shop_C_list2_com1.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
