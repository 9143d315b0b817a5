#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons with one price, on nodes that their owner lends them: the left one pays it all with bought coins, the
// right one with free coins. They follow the player's counts, ask once more, and have the server take the coins.
class BtnUseCoinPair : public engine::Node {
public:
    using Type = CSPopupCoinUse::Type;

    BtnUseCoinPair(Type type, int price, engine::Node* left, engine::Node* right);
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateCoinCount();
    void clearBtnEvent();

    // What is bought, asked for when the player has said yes. Nothing: it is not for sale any more, and costs nothing.
    std::function<std::optional<CoinPurchase>()> prepare;
    std::function<void(CoinType)> onUseCoin;  // the goods are the player's

private:
    bool canPay(CoinType coins) const;
    void startUseCoinProcess(CoinType coins);
    void spend(CoinType coins);

    Type _type;
    int _price;
    CSBtnGacha *_paid, *_free;
};
