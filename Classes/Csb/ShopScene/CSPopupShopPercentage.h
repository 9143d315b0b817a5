#pragma once
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "Module/UI/BasePopup.h"

// All items of a gacha with their odds. A tap shows an item's details.
class CSPopupShopPercentage : public BasePopup {
public:
    CSPopupShopPercentage(const GachaBaseEntity& gacha, std::vector<GachaItemDTO> items)
        : BasePopup("popup_shop_percentage.csb"), _gacha(gacha), _items(std::move(items)) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    engine::Node* updateOrCreateCell(engine::Node* cell, int index);
    void onTapItem(const MakeOverItemDTO& item);

    GachaBaseEntity _gacha;
    std::vector<GachaItemDTO> _items;
};
