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

    void showStartCutIn(std::function<void()> shown);
    void showWait();                                     // waits until the player attacks
    void resumeTurn(const DiceBattleTurnInfoDTO& turn);  // plays a turn that was decided before a restart
    // The party, the boss and the music react to the end of a battle, or to another try.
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
    void enableButtons();
    void createDice(int count);
    void removeDice();
    void playSteps(std::vector<DiceBattleTurnSeqDTO> steps);  // each step is the attack of one side
    void updateDoubleDice();                                  // shows how many of these items the player has
    void showResult(const char* sound, RealCharaActionType boss, PartyVoiceType voice);

    CSDiceBattle* _stage = nullptr;
    DiceBattleDice* _dice = nullptr;  // null between the throws
    DiceBattleTurnInfoDTO _turn;      // the result of the last throw
    bool _usesDoubleDice = false;     // the player throws two dice next, for which they need an item
};
