#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Module/UI/BasePopup.h"

// The popup that describes a room item in the shop. Its button asks the scene to sell the item. After the purchase, the
// scene calls setDeployBtn(), and the button opens the room, where the player can place the item.
class CSPopupShopDescription : public BasePopup {
public:
    CSPopupShopDescription(const MakeOverItemDTO& item, bool canPurchaseByTicket)
        : BasePopup("popup_shop_Description.csb"), _item(item), _canPurchaseByTicket(canPurchaseByTicket) {}
    bool init() override;

    std::function<void()> onDeploy;
    void setDeployBtn();
    CSBtnDescription* getBtnDescription() const { return _buttons; }
    const MakeOverItemDTO& getItem() const { return _item; }

protected:
    void addBtnEvent() override;

private:
    void setUnlockHint();

    MakeOverItemDTO _item;
    bool _canPurchaseByTicket;
    CSBtnDescription* _buttons = nullptr;
};
