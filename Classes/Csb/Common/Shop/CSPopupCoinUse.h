#pragma once
#include "Csb/Common/Shop/CSBtnGacha.h"
#include "Module/UI/BasePopup.h"
#include "Service/Shop/CoinService.h"
#include <optional>

// The popup by which the player pays with coins. It shows how many free and paid coins the price takes, asks for
// confirmation, and has the server take the coins. A player who has too few is led to the coin shop.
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
    // Called when the player has paid and received the goods; CoinType::Free if only free coins were needed. It is not
    // called if the popup has closed before the server answers. So screens that show the goods should listen to
    // GameEvent::ownedChanged instead.
    std::function<void(CoinType)> onUseCoin;
    std::function<void()> onHide;      // called when the player has closed the popup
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
    CoinShares _shares{};  // how many paid and free coins the price takes, and how many are lacking
    CSBtnGacha* _button = nullptr;
};
