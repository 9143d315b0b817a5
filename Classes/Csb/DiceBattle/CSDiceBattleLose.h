#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Server/CoinAnswers.h"

// The screen for a lost battle. The player can give up or try again. Another try costs oden, an item of the game, or
// coins if the player has too few oden.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();              // lets the screen appear when the server has told the number of coins
    void updateCoinAmount();  // asks the server how many coins the player has
    void playRetryAnimation(std::function<void()> onEnded);  // plays the screen's end, and removes this node

    std::function<bool()> willTapRetry;          // called before another try; returns false to prevent it
    std::function<bool()> willShowUseCoinPopup;  // called before the player may pay coins; returns false to prevent it
    std::function<void()> onTapGiveUp;           // called when the player gives up the battle
    std::function<void()> onRetry;  // called when the player has paid for another try, and the party has its HP back

private:
    void onCoinCountChanged();                  // goes on with the battle if the player has paid for another try
    void onCoinCountAnswered(Outcome outcome);  // called when the server has told the number of coins, or failed to
    void appear();                              // plays the animation in which the screen appears
    void showCoinsAndPrice();
    bool mayRetry() const;  // false if the owner prevents it, or the player has decided already
    void onTapRetry();
    void askToPayOden();
    void askToPayCoins();
    void giveUp();
    void retry();  // goes on with the battle; call this when the player has paid
    void playSparks();

    bool _hasAppeared = false;
    bool _isDecided = false;  // true when the player has given up or paid for another try
};
