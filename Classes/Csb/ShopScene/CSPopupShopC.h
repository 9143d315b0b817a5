#pragma once
#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Module/UI/BasePopup.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "Service/Server/CoinAnswers.h"

// The coin shop, where real money buys packs of coins. Any screen opens it by GameEvent::openCoinShop.
class CSPopupShopC : public BasePopup {
public:
    using Prices = NativeExt::InAppPurchaseBridge::Prices;
    // Without an answer in time, `answered` gets no prices.
    static void requestPrices(std::function<void(const Prices&)> answered);

    // `prices`: from requestPrices(). For packs without one, the price from the master data is shown.
    explicit CSPopupShopC(Prices prices) : BasePopup("popup_shop_C.csb"), _prices(std::move(prices)) {}
    bool init() override;
    void onExit() override;

    // Called when a pack is tapped. If the event of the screen behind has ended, for example, moves to another screen
    // and returns true.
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
