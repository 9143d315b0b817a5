#pragma once
#include "Module/UI/BaseCsb.h"

// The screen for a lost battle. The player can give up, or retry the battle for an oden, an item of the game. When
// there are too few of these, a retry costs coins.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();                           // appears once the request for the coin counts has ended
    void updateCoinAmount();               // if the request fails, coins cannot pay for a retry
    void playRetryAnimation(Ended ended);  // also removes this node

    std::function<bool()> willTapRetry;          // called before each retry; returns false to cancel it
    std::function<bool()> willShowUseCoinPopup;  // called before a retry for coins; returns false to cancel it
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // the retry is paid and the party restored

private:
    void showMeans();
    void endCounting(bool canRetry);
    bool mayRetry() const;
    void onTapRetry();
    void askForOden();
    void askForCoins();
    void giveUp();
    void retry();
    void playSparks();

    bool _hasAppeared = false, _isDecided = false;
};
