#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BasePopup.h"

// The popup that lists all items of a gacha with their odds. A tap on an item shows it in detail.
class CSPopupShopPercentage : public BasePopup {
public:
    CSPopupShopPercentage(const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items)
        : BasePopup("popup_shop_percentage.csb"), _gacha(gacha), _items(std::move(items)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    engine::Node* fillCell(engine::Node* cell, int index);  // shows a row of the list in a reused cell
    void onTapItem(const MakeOverItemDTO& item);            // shows the item in detail

    GachaBaseEntity _gacha;
    std::vector<GachaItemDTO> _items;
};
