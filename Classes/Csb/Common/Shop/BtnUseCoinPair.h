#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons for one price, on nodes of the owner's layout: the left one pays it all with paid coins, the right one
// with free coins. They follow the player's coin counts, ask for confirmation, and have the server take the coins.
// No screen of today's game has them.
class BtnUseCoinPair : public engine::Node {
public:
    using Type = CSPopupCoinUse::Type;

    BtnUseCoinPair(Type type, int price, engine::Node* left, engine::Node* right);
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateCoinCount();
    void clearBtnEvent();

    // Called after the player has confirmed; returns the purchase, or nullopt to cancel when it is no longer for sale.
    std::function<std::optional<CoinPurchase>()> prepare;
    std::function<void(CoinType)> onUseCoin;  // the goods were granted, and this is still on the screen

private:
    bool canPay(CoinType coins) const;
    void startUseCoinProcess(CoinType coins);
    void spend(CoinType coins);

    Type _type;
    int _price;
    CSBtnGacha *_paid, *_free;
};
