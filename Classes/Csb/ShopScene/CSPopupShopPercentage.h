#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BasePopup.h"

// The popup that lists all items of a gacha with their odds. A tap on an item opens a popup with its details.
class CSPopupShopPercentage : public BasePopup {
public:
    CSPopupShopPercentage(const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items)
        : BasePopup("popup_shop_percentage.csb"), _gacha(gacha), _items(std::move(items)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    // Shows an item in `cell`, which was scrolled out of view and is used again, or in a new cell if `cell` is null.
    engine::Node* updateOrCreateCell(engine::Node* cell, int index);
    void onTapItem(const MakeOverItemDTO& item);  // shows the item in detail

    GachaBaseEntity _gacha;
    std::vector<GachaItemDTO> _items;
};
