#pragma once
#include "Csb/DiceBattle/CSDiceBattle.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Element/DiceBattle/DiceBattleDice.h"

// The player's side of a battle. It waits for a tap on the attack button, shows the dice, and plays the turn that
// results from them.
class DiceBattleUI : public engine::Node {
public:
    bool init() override;  // shows the party and the boss of the battle that DiceBattleService has prepared
    void onEnterTransitionDidFinish() override;

    // Called before each throw. If the event has closed, leaves the battle and returns true. The owner has to set this.
    std::function<bool()> leaveIfEventClosed;
    // Returns the turn that follows from the numbers on the dice. The owner has to set this.
    std::function<DiceBattleTurnInfoDTO(const std::vector<int>& faces)> decideTurn;
    std::function<void()> onTurnEnd;  // called when the player has seen the whole turn

    void showStartCutIn(std::function<void()> shown);  // introduces the battle, and then calls `shown`
    void showWait();                                   // enables the attack button, and waits until the player taps it
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // plays a turn that was decided before a restart of the game
    void showWin();    // lets the party, the boss and the music react to the party's victory
    void showLose();   // lets the party, the boss and the music react to the party's defeat
    void showRetry();  // lets the party and the boss get ready for another try
    void resetPatyHp() { _stage->resetPartyHp(); }  // shows the party with all its hit points again
    void showGiveUp() { _stage->playPartyVoice(PartyVoiceType::GiveUp); }

private:
    void onTapAttack();       // lets the player throw the dice
    void onTapDoubleDice();   // lets the player throw two dice next, if they have or buy the item for it
    void askForDoubleDice();  // asks the player whether to use up an item, to throw two dice next
    void openDoubleDiceSale(const ShopItemDTO& offer);  // opens the popup that sells the item for throwing two dice
    void enableButtons();        // lets the player tap the buttons again, after a popup has closed
    void playTurnAfterThrow();   // removes the dice, and plays the turn; called when the player has seen the numbers
    void createDice(int count);  // adds one or two dice for the next throw
    void removeDice();           // removes the dice; called when the player has seen the numbers
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);  // plays the attacks of a turn, one after the other
    // Called after each step of a turn. Plays the remaining steps or, if there are none, ends the turn.
    void onStepEnded(const std::vector<DiceBattleTurnSeqDTO>& remainingSteps);
    void updateDoubleDiceCount();  // shows how often the player can still throw two dice
    void showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice);  // shows who has won

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // null between the throws
    DiceBattleTurnInfoDTO _turn;      // the result of the last throw
    bool _usesDoubleDice = false;     // whether the player throws two dice next, which uses up an item
};
