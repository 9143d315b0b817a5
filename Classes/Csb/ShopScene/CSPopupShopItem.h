#pragma once
#include "Csb/Common/Shop/CSCoinCounts.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Module/UI/BasePopup.h"

// The popup that sells an offer of the item shop for coins. The shop shows the player's coins itself. On all other
// screens, the popup shows them.
class CSPopupShopItem : public BasePopup {
public:
    explicit CSPopupShopItem(const ShopItemDTO& offer) : BasePopup("popup_shop_item.csb"), _offer(offer) {}
    // For all screens except the shop. `stage`: the screen on which the popup opens.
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
    std::optional<StageId> _stage;  // null for the shop
};
