#pragma once
#include "Csb/DiceBattle/CSDiceBattle.h"
#include "DataModel/Shop/ShopItemDTO.h"
#include "Element/DiceBattle/DiceBattleDice.h"

// The player's side of a battle. It waits for a tap on the attack button, shows the dice, and plays the turn that
// results from them.
class DiceBattleUI : public engine::Node {
public:
    bool init() override;  // DiceBattleService has to prepare the battle before
    void onEnterTransitionDidFinish() override;

    // The owner has to set these two functions. The first is called before each throw, and returns true if it leaves
    // the battle.
    std::function<bool()> leaveIfEventClosed;
    std::function<DiceBattleTurnInfoDTO(const std::vector<int>& faces)> decideTurn;
    std::function<void()> onTurnEnd;

    void showStartCutIn(std::function<void()> shown);
    void showWait();                                     // until the player attacks
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // plays a turn that was decided before a restart of the game
    void showWin();
    void showLose();
    void showRetry();
    void resetPatyHp() { _stage->resetPartyHp(); }
    void showGiveUp() { _stage->playPartyVoice(PartyVoiceType::GiveUp); }

private:
    void onTapAttack();
    void onTapDoubleDice();
    void askForDoubleDice();
    void openDoubleDiceSale(const ShopItemDTO& offer);
    void enableButtons();  // after a popup has closed
    void playTurnAfterThrow();
    void createDice(int count);
    void removeDice();
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);
    void onStepEnded(const std::vector<DiceBattleTurnSeqDTO>& remainingSteps);
    void updateDoubleDiceCount();
    void showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice);

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // null between the throws
    DiceBattleTurnInfoDTO _turn;      // the result of the last throw
    bool _usesDoubleDice = false;     // for the next throw; uses up an item
};
