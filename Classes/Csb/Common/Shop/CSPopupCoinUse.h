#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Module/UI/BasePopup.h"
#include "Service/Shop/CoinService.h"
#include <optional>

// The popup by which the player pays with coins. It shows how many free and paid coins the price takes, asks for
// confirmation, and has the server take the coins. A player with too few coins is led to the coin shop.
//
//     auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, offer.price);
//     popup->preparePurchase = [=] { return shop->purchaseShopItem(offer); };
//     openPopup(this, popup, z());
class CSPopupCoinUse : public BasePopup {
public:
    enum class Type {
        SingleDraw,  // draws one item from a gacha
        TenDraws,
        PaidDraw,  // draws one item, for paid coins only
        StepDraw,  // draws as many items as the gacha's next step gives
        Interior,  // buys furniture, a wallpaper or a poster
        Room,
        RoomExtension,
        Tickets,      // buys tickets for the casino
        ShopItem,     // buys something else in the shop
        BattleRetry,  // repeats a lost battle
    };
    CSPopupCoinUse(Type type, int price);    // `price`: the number of coins
    static std::string question(Type type);  // returns the text that asks the player to confirm
    bool init() override;
    void onEnterTransitionDidFinish() override;

    // Called after the player has confirmed. Returns the purchase to pay for, or nullopt when the offer has ended.
    std::function<std::optional<CoinPurchase>()> preparePurchase;
    // Called when the player has paid and received the goods, with CoinType::Free if only free coins were needed. It is
    // not called when the popup closes before the server answers. So a screen that shows the goods should listen to
    // GameEvent::ownedChanged instead.
    std::function<void(CoinType)> onUseCoin;
    std::function<void()> onHide;             // called when the player has closed the popup
    void setItemsPerStepDraw(int itemCount);  // for Type::StepDraw: how many items the gacha's next step gives

protected:
    void addBtnEvent() override;

private:
    bool isPaidOnly() const { return _type == Type::PaidDraw; }
    void requestCoinCounts();           // asks the server how many coins the player has
    void updatePaymentShares();         // shows how many coins of each kind the player will pay
    void updateButton(bool isLacking);  // labels the button "buy coins" if coins are lacking, else with the price
    void onTapBtn();                    // asks the player to confirm the payment, or opens the coin shop
    void startPayment();  // gets the server's time, as the offer may have ended, and then spends the coins
    void spendCoins(std::shared_ptr<class BusyScreen> busy);  // asks the server to take the coins
    void onPaymentAnswered(Outcome outcome, CoinType type);   // closes the popup, unless coins are lacking

    Type _type;
    int _price;
    CSBtnGacha::Label _payLabel;
    CoinShares _payment{};  // how many paid and free coins the player will pay, and how many are lacking
    CSBtnGacha* _payButton = nullptr;
};
