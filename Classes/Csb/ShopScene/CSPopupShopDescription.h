#pragma once
#include "Csb/Common/Game/CSBtnDescription.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "Module/UI/BasePopup.h"

// A room item in the shop. The button buys it or, after setDeployBtn(), leads to the room in which the player can place
// it.
class CSPopupShopDescription : public BasePopup {
public:
    explicit CSPopupShopDescription(const MakeOverItemDTO& item)
        : BasePopup("popup_shop_Description.csb"), _item(item) {}
    bool init() override;

    std::function<void()> onDeploy;
    void setDeployBtn();
    CSBtnDescription* getBtnDescription() const { return _button; }
    const MakeOverItemDTO& getItem() const { return _item; }

protected:
    void addBtnEvent() override;

private:
    void setUnlockHint();
    void addBuyButton(engine::Node* layoutNode);

    MakeOverItemDTO _item;
    CSBtnDescription* _button = nullptr;
};
