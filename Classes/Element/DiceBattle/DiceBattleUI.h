#pragma once
#include "Csb/DiceBattle/CSDiceBattle.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Element/DiceBattle/DiceBattleDice.h"

// The player's side of a battle. It waits for a tap on the attack button, shows the dice, and plays the turn that
// results from them.
class DiceBattleUI : public engine::Node {
public:
    bool init() override;  // shows the battle that DiceBattleService is prepared for
    void onEnterTransitionDidFinish() override;

    std::function<bool()> willDecideDice;  // called before each throw; returns false to cancel it
    // Called with the result of a throw. Returns the turn that follows from it.
    std::function<DiceBattleTurnInfoDTO(const std::vector<int>& faces)> onDecideDice;
    std::function<void()> onTurnEnd;

    void showStartCutIn(std::function<void()> shown);    // introduces the battle
    void showWait();                                     // waits until the player attacks
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // plays a turn that was decided before a restart
    // The party, the boss and the music react to the end of a battle, or to another try.
    void showWin();                                 // the party and the boss react to the party's victory
    void showLose();                                // the party and the boss react to the party's defeat
    void showRetry();                               // the party and the boss are ready for another try
    void resetPatyHp() { _stage->resetPartyHp(); }  // the party is unhurt again
    void showGiveUp() { _stage->playPartyVoice(PartyVoiceType::GiveUp); }  // plays the party's last words

private:
    void onTapAttack();                                 // lets the player throw the dice
    void onTapDoubleDice();                             // the player wants to throw two dice next
    void askForDoubleDice();                            // asks whether to use up an item, to throw two dice
    void openDoubleDiceSale(const ShopItemDTO& offer);  // sells the item for throwing two dice
    void enableButtons();                               // called when a popup has closed
    void startTurn();
    void createDice(int count);                                             // `count`: one or two dice
    void removeDice();                                                      // called when the player has seen the throw
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);                // each step is the attack of one side
    void onStepEnded(const std::vector<DiceBattleTurnSeqDTO>& otherSteps);  // `otherSteps`: those that follow
    void updateDoubleDice();  // shows how often the player can throw two dice
    void showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice);  // called at the battle's end

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // null between the throws
    DiceBattleTurnInfoDTO _turn;      // the result of the last throw
    bool _usesDoubleDice = false;     // the player throws two dice next, for which they need an item
};
