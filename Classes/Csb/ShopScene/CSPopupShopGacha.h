#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "Module/UI/BasePopup.h"

class CSPopupShopGacha : public BasePopup {
public:
    CSPopupShopGacha(const GachaBaseEntity& gacha, const MakeOverItemDTO& item)
        : BasePopup("popup_shop_Gacha_item.csb"), _gacha(gacha), _item(item) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    void addDrawButtons(engine::Node* window);

    GachaBaseEntity _gacha;
    MakeOverItemDTO _item;
};
