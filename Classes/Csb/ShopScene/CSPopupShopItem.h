#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BasePopup.h"

// Sells an offer of the item shop for coins. Where the screen below does not tell the player's coins, it does.
class CSPopupShopItem : public BasePopup {
public:
    explicit CSPopupShopItem(const ShopItemDTO& offer) : BasePopup("popup_shop_item.csb"), _offer(offer) {}
    CSPopupShopItem(const ShopItemDTO& offer, ServerService::StageId stage) : CSPopupShopItem(offer) { _stage = stage; }
    bool init() override;
    void hide(std::function<void()> hidden = {}) override;

    std::function<void()> onCompletePurchase, onClose;

protected:
    void addBtnEvent() override;

private:
    void onTapPurchase();
    void showOwnedCount();

    ShopItemDTO _offer;
    std::optional<ServerService::StageId> _stage;
};
