#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Server/CoinAnswers.h"

// After a lost battle, the player can give up or pay for another try.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();                                             // first asks the server for the number of coins
    void updateCoinAmount();                                 // asks the server
    void playRetryAnimation(std::function<void()> onEnded);  // removes this node at the end

    std::function<bool()> leaveIfEventClosed;    // called before another try; returns true if it has left the battle
    std::function<bool()> willShowUseCoinPopup;  // false: the player must not pay coins now
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // the player has paid, and the party has its HP back

private:
    void onCoinCountChanged();
    void onCoinCountAnswered(Outcome outcome);
    void appear();
    void showCoinsAndPrice();
    void onTapRetry();
    void askToPayOden();
    void payOden();
    void askToPayCoins();
    void giveUpIfUndecided();
    void retryIfUndecided();
    void playSparks();

    bool _hasAppeared = false;
    bool _isDecided = false;  // the player has given up, or paid for another try
};
