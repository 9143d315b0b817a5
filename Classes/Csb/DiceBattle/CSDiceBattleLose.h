#pragma once
#include "Module/UI/BaseCsb.h"

// The screen for a lost battle. The player retries, for an oden or for coins, or gives up.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();                           // appears once the request for the coin counts has ended
    void updateCoinAmount();               // if the request fails, coins cannot pay for a retry
    void playRetryAnimation(Ended ended);  // then removes itself

    std::function<bool()> willTapRetry;          // returning false cancels the retry
    std::function<bool()> willShowUseCoinPopup;  // returning false cancels only a retry for coins
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // the retry is paid and the party restored

private:
    void showMeans();
    void endCounting(bool canRetry);
    bool mayRetry() const;
    void onTapRetry();
    void askForOden();
    void askForCoins();
    void retry();
    void sparkle();

    bool _isCounting = false, _hasAppeared = false, _isDecided = false;
};
