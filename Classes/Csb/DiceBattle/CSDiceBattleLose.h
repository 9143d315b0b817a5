#pragma once
#include "Module/UI/BaseCsb.h"

// A battle is lost. The player tries again, for an oden or for coins, or gives up.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();
    void updateCoinAmount();  // asks the server; without an answer they stay unknown
    void playRetryAnimation(Ended ended);

    std::function<bool()> willTapRetry;  // no: it is too late
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // it is paid, and the party stands again

private:
    void onTapRetry();
    void askForOden();
    void askForCoins();
    void retry();

    bool _isDecided = false;
};
