#pragma once
#include "Csb/Common/Shop/CSPopupCoinUse.h"

// Two buttons with the same price, on nodes of the owner's layout. The left button takes paid coins, and the right
// button takes free coins. A tap asks for confirmation, and then has the server take the coins. If the player has too
// few paid coins, the left button opens the coin shop. If there are too few free coins, the right button is dimmed. No
// screen uses these buttons at present.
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
    std::function<void(CoinType)> onUseCoin;  // called when the player has received the goods

private:
    bool canPay(CoinType kind) const;
    void onTapPaidCoinsButton();
    void startUseCoinProcess(CoinType kind);
    void spendCoins(CoinType kind);

    Type _type;
    int _price;
    CSBtnGacha *_paidCoinsButton, *_freeCoinsButton;
};
