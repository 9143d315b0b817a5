#pragma once
#include "Module/UI/BaseCsb.h"
#include "Service/Server/CoinAnswers.h"

// The screen for a lost battle. The player can give up or try again. Another try costs oden, an item of the game, or
// coins if the player has too few oden.
class CSDiceBattleLose : public BaseCsb {
public:
    CSDiceBattleLose() : BaseCsb("DG_layer_lose.csb") {}
    bool init() override;
    void show();              // asks the server for the number of coins, and then makes the screen appear
    void updateCoinAmount();  // asks the server how many coins the player has
    void playRetryAnimation(std::function<void()> onEnded);  // makes the screen disappear, and removes this node

    std::function<bool()> leaveIfEventClosed;    // called before another try; returns true if it leaves the battle
    std::function<bool()> willShowUseCoinPopup;  // called before the player may pay coins; returns false to prevent it
    std::function<void()> onTapGiveUp;
    std::function<void()> onRetry;  // called when the player has paid for another try, and the party has its HP back

private:
    void onCoinCountChanged();                  // goes on with the battle if the player has paid for another try
    void onCoinCountAnswered(Outcome outcome);  // unlocks the buttons when the server has answered or failed
    void appear();                              // plays the animation in which the screen appears
    void showCoinsAndPrice();                   // shows the player's coins, and what another try costs
    void onTapRetry();                          // asks whether to pay for another try
    void askToPayOden();                        // asks whether to spend oden, an item of the game, on another try
    void payOden();                             // spends oden on another try
    void askToPayCoins();                       // opens the popup in which the player pays coins for another try
    void giveUpIfUndecided();                   // ends the battle, unless the player has already paid for another try
    void retryIfUndecided();                    // goes on with the battle, unless the player has already given up
    void playSparks();                          // plays sparks, which go on when this node has been removed

    bool _hasAppeared = false;
    bool _isDecided = false;  // true when the player has given up or paid for another try
};
