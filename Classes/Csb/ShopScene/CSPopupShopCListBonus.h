#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// The row below a coin pack that lists what a campaign adds to it. It is as high as its lines need.
class CSPopupShopCListBonus : public BaseCsb {
public:
    explicit CSPopupShopCListBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("popup_shop_C_list2_com1.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
