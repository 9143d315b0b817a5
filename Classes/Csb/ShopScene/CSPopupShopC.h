#pragma once
#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/BasePopup.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Server/CoinAnswers.h"

// The coin shop, where real money buys packs of coins. Packs at a special price come first. The player has to confirm a
// purchase. After a purchase, the shop closes. Any screen opens it by GameEvent::openCoinShop.
class CSPopupShopC : public BasePopup {
public:
    using Prices = NativeExt::InAppPurchaseBridge::Prices;
    // If the store does not answer in time, `answered` gets no prices.
    static void requestPrices(std::function<void(const Prices&)> answered);

    // `prices` come from requestPrices(). For a pack without a price from the store, the shop shows the price from the
    // master data.
    explicit CSPopupShopC(Prices prices) : BasePopup("popup_shop_C.csb"), _prices(std::move(prices)) {}
    bool init() override;
    void onExit() override;

    // Called when a pack is tapped. If the screen behind the shop cannot be used any more, for example because its
    // event has ended, moves to another screen and returns true.
    std::function<bool()> leaveIfClosed;
    std::function<void()> onClose;

protected:
    void addBtnEvent() override;

private:
    void addPackRow(CSPopupShopCList* row);
    void askToBuy(const VirtualCoinEntity& pack);
    void purchase(const VirtualCoinEntity& pack);
    void onPurchaseEnded(Outcome outcome);

    Prices _prices;
    std::int64_t _openedAt = 0;
};
