#pragma once
#include "DataModel/GachaBaseEntity.h"
#include "DataModel/GachaItemDTO.h"
#include "Module/UI/BasePopup.h"

// All that a gacha gives, and how likely. A tap on a thing shows it in detail.
class CSPopupShopPercentage : public BasePopup {
public:
    CSPopupShopPercentage(const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items)
        : BasePopup("popup_shop_percentage.csb"), _gacha(gacha), _items(std::move(items)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    GachaBaseEntity _gacha;
    std::vector<GachaItemDTO> _items;
};

// One of these things with its chance.
class CSShopPercentageList : public BaseCsb {
public:
    explicit CSShopPercentageList(const GachaItemDTO& item) : BaseCsb("shop_percentage_list.csb"), _item(item) {}
    bool init() override;
    std::function<void(const MakeOverItemDTO&)> onSelect;

private:
    GachaItemDTO _item;
};
