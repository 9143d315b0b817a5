#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Module/UI/BasePopup.h"
#include "Service/Shop/CoinService.h"
#include <optional>

// The player pays with coins: the popup shows how many free and paid ones the price takes, and has the server take
// them. A player with too few is led to the coin shop.
//
//     auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, offer.price);
//     popup->preparePurchase = [=] { return shop->purchaseShopItem(offer); };
//     openPopup(this, popup, z());
class CSPopupCoinUse : public BasePopup {
public:
    enum class Type {
        SingleDraw,  // from a gacha
        TenDraws,
        PaidDraw,  // one item, for paid coins only
        StepDraw,  // as many items as the gacha's next step gives
        Interior,  // furniture, a wallpaper or a poster
        Room,
        RoomExtension,
        Tickets,  // for the casino
        ShopItem,
        BattleRetry,
    };
    CSPopupCoinUse(Type type, int price);
    static std::string question(Type type);
    bool init() override;
    void onEnterTransitionDidFinish() override;

    // Called after the player has confirmed. nullopt: the offer has ended.
    std::function<std::optional<CoinPurchase>()> preparePurchase;
    // The player has paid and received the goods; CoinType::Free if that took only free coins. Not called if the popup
    // closes before the server answers, so a screen that shows the goods should listen to GameEvent::ownedChanged.
    std::function<void(CoinType)> onUseCoin;
    std::function<void()> onHide;  // closed by the player
    void setItemsPerStepDraw(int itemCount);

protected:
    void addBtnEvent() override;

private:
    bool isPaidOnly() const { return _type == Type::PaidDraw; }
    void requestCoinCounts();
    void updatePaymentShares();
    void updateButton(bool isLacking);
    void onTapBtn();
    void startPayment();
    void spendCoins(std::shared_ptr<class BusyScreen> busy);
    void onPaymentAnswered(Outcome outcome, CoinType type);

    Type _type;
    int _price;
    CSBtnGacha::Label _payLabel;
    CoinShares _payment{};
    CSBtnGacha* _payButton = nullptr;
};
