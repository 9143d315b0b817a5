#pragma once
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BaseCsb.h"

// An item of a gacha and its chance.
class CSShopPercentageList : public BaseCsb {
public:
    explicit CSShopPercentageList(const GachaItemDTO& item) : BaseCsb("shop_percentage_list.csb"), _item(item) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

private:
    GachaItemDTO _item;
};
