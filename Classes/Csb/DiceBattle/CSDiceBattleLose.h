#pragma once
#include "Module/UI/BaseCsb.h"

// A battle is lost. The player tries again, for an oden or for coins, or gives up.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();                           // once the server has told the player's coins, or has failed to
    void updateCoinAmount();               // without an answer they stay unknown, and buy no other try
    void playRetryAnimation(Ended ended);  // and is gone

    std::function<bool()> willTapRetry;  // no: it is too late
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // it is paid, and the party stands again

private:
    void showCoins(const std::string& free, const std::string& paid);
    void open(bool canRetry);
    void onTapRetry();
    void askForOden();
    void askForCoins();
    void retry();
    void sparkle();

    bool _isCounting = false, _hasAppeared = false, _isDecided = false;
};
