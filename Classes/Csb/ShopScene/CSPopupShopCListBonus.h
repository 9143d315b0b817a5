#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "Module/UI/BaseCsb.h"

// A campaign's bonuses, below a pack of coins.
class CSPopupShopCListBonus : public BaseCsb {
public:
    explicit CSPopupShopCListBonus(std::vector<BonusItemDTO> items)
        : BaseCsb("popup_shop_C_list2_com1.csb"), _items(std::move(items)) {}
    bool init() override;

private:
    std::vector<BonusItemDTO> _items;
};
