#pragma once
#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/BasePopup.h"
#include "Native/Purchase/InAppPurchaseBridge.h"

// The coin shop: packs of coins at a special price first, then the ordinary ones. It asks before it sells, and leaves
// after a purchase. Any screen opens it by GameEvent::showPopupPurchasePlutium.
class CSPopupShopC : public BasePopup {
public:
    using Prices = NativeExt::InAppPurchaseBridge::Prices;
    // Calls `answered` once: with the store's prices, or with none when the store does not answer.
    static void askPrices(std::function<void(const Prices&)> answered);

    // A pack for which the store gave no price shows the price from the master data.
    explicit CSPopupShopC(Prices prices) : BasePopup("popup_shop_C.csb"), _prices(std::move(prices)) {}
    bool init() override;
    void onExit() override;

    std::function<bool()> willSell;  // asked when a pack is chosen
    std::function<void()> onClose;

protected:
    void addBtnEvent() override;

private:
    void addRow(CSPopupShopCList* row);
    void confirm(const VirtualCoinEntity& pack);
    void purchase(const VirtualCoinEntity& pack);

    Prices _prices;
    std::int64_t _openedAt = 0;
};
