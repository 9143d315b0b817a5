#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BasePopup.h"

// Sells an offer of the item shop for coins, also on other screens.
class CSPopupShopItem : public BasePopup {
public:
    explicit CSPopupShopItem(const ShopItemDTO& offer) : BasePopup("popup_shop_item.csb"), _offer(offer) {}
    // For screens other than the shop: `stage` tells which one.
    CSPopupShopItem(const ShopItemDTO& offer, StageId stage) : CSPopupShopItem(offer) { _stage = stage; }
    bool init() override;
    void hide(std::function<void()> hidden = {}) override;

    std::function<void()> onClose;

protected:
    void addBtnEvent() override;

private:
    void showPlayersCoins(engine::Node* coins);
    void onTapPurchase();

    ShopItemDTO _offer;
    std::optional<StageId> _stage;  // the screen on which the popup is open; null: the shop
};
