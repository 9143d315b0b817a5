#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons for one price, on nodes of the owner's layout: the left one pays it with paid coins, the right one with
// free coins. Each is dimmed while the player has too few of its coins. A tap asks for confirmation, and then has the
// server take the coins. No screen uses them at present.
class BtnUseCoinPair : public engine::Node {
public:
    using Type = CSPopupCoinUse::Type;

    BtnUseCoinPair(Type type, int price, engine::Node* leftNode, engine::Node* rightNode);
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateCoinCount();  // dims a button whose coins are too few
    void clearBtnEvent();    // disables both buttons

    // Called after the player has confirmed. Returns the purchase to pay for, or nullopt when the offer has ended.
    std::function<std::optional<CoinPurchase>()> preparePurchase;
    std::function<void(CoinType)> onUseCoin;  // called when the player has received the goods

private:
    bool canPay(CoinType kind) const;         // returns whether the player has enough coins of this kind
    void onTapPaidButton();                   // asks the player to confirm, or opens the coin shop
    void startUseCoinProcess(CoinType kind);  // asks the player to confirm
    void spendCoins(CoinType kind);           // asks the server to take the coins

    Type _type;
    int _price;
    CSBtnGacha *_paidButton, *_freeButton;
};
