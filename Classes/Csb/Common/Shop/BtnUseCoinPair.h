#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons for one price, on nodes of the owner's layout: the left one pays it with paid coins, the right one with
// free coins. Each is dimmed while the player has too few of its coins. A tap asks for confirmation, and then has the
// server take the coins. No screen uses them at present.
class BtnUseCoinPair : public engine::Node {
public:
    using Type = CSPopupCoinUse::Type;

    BtnUseCoinPair(Type type, int price, engine::Node* left, engine::Node* right);
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateCoinCount();
    void clearBtnEvent();

    // Called after the player has confirmed; returns the purchase, or nullopt when it is no longer for sale.
    std::function<std::optional<CoinPurchase>()> prepare;
    std::function<void(CoinType)> onUseCoin;  // called when the goods were granted, if this is still on the screen

private:
    bool canPay(CoinType kind) const;
    void startUseCoinProcess(CoinType kind);
    void spend(CoinType kind);

    Type _type;
    int _price;
    CSBtnGacha *_paidButton, *_freeButton;
};
