#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons with the same price: the left one takes paid coins, or opens the coin shop if the player has too few; the
// right one takes free coins, or is dimmed. No screen uses them at present.
class BtnUseCoinPair : public engine::Node {
public:
    using Type = CSPopupCoinUse::Type;

    BtnUseCoinPair(Type type, int price, engine::Node* leftNode, engine::Node* rightNode);
    bool init() override;
    void onEnterTransitionDidFinish() override;
    void updateButtons();
    void clearBtnEvent();

    // Called after the player has confirmed. nullopt: the offer has ended.
    std::function<std::optional<CoinPurchase>()> preparePurchase;
    std::function<void(CoinType)> onUseCoin;  // the player has received the goods

private:
    bool canPay(CoinType kind) const;
    void onTapPaidCoinsButton();
    void startUseCoinProcess(CoinType kind);
    void spendCoins(CoinType kind);

    Type _type;
    int _price;
    CSBtnGacha *_paidCoinsButton, *_freeCoinsButton;
};
