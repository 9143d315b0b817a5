#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Module/UI/BasePopup.h"
#include "Service/Shop/CoinService.h"
#include <optional>

// The one way for the player to spend coins. It shows how the price is paid, free coins first, asks once more, and has
// the server take them; with too few coins it leads to the coin shop.
//
//     auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, offer.price);
//     popup->prepare = [=] { return shop->purchaseShopItem(offer); };
//     openPopup(this, popup, z());
class CSPopupCoinUse : public BasePopup {
public:
    enum class Type {
        SingleDraw,
        TenDraws,
        PaidDraw,  // with paid coins only
        StepDraw,
        Interior,
        Room,
        RoomExtension,
        Tickets,
        ShopItem,
        BattleRetry,
    };
    CSPopupCoinUse(Type type, int price);
    static std::string question(Type type);  // the confirmation text before coins are spent
    bool init() override;
    void onEnterTransitionDidFinish() override;

    // Called after the player has confirmed; returns the purchase, or nullopt when it is no longer for sale.
    std::function<std::optional<CoinPurchase>()> prepare;
    // Called when the coins are spent and the goods granted, if the popup is still there; it then closes. Screens that
    // show the goods listen to GameEvent::updateCoinCount, since the server's answer may come later than that.
    // CoinType::Free: no paid coin was needed.
    std::function<void(CoinType)> onUseCoin;
    std::function<void()> onHide;      // the player closed it
    void setStepDrawCount(int count);  // how many items the gacha's step gives

protected:
    void addBtnEvent() override;

private:
    bool isPaidOnly() const { return _type == Type::PaidDraw; }
    void updateShares();
    void updateButton(bool isLacking);
    void onTapBtn();
    void pay();
    void spend(std::shared_ptr<class BusyScreen> busy);

    Type _type;
    int _price;
    CSBtnGacha::Label _label;
    CoinShares _shares{};
    CSBtnGacha* _button = nullptr;
};
